/*
 * Loads the main months of the products with one query and keeps the user's picks beside it as
 * state. pickMonth marks a month as awaited, fetches it and passes the reply to receiveMonths;
 * refresh renews the main reply first and then the picks that it still lists. The updates start
 * from the current state, so answers may come in a different order than the picks.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useCallback, useState } from 'react';
import { toast } from '@/components/toast/toast';
import { volatilityQueries } from '@/http/volatility/volatility-queries';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import {
  awaitMonth,
  backToMainMonth,
  giveUpMonth,
  listedPicks,
  NO_PICKS,
  receiveMonths,
} from './picked-months';

/** The smile of every option product: that of its main month, or of the month that the user has picked. */
export function useProductSmiles() {
  const client = useQueryClient();
  const main = useQuery(volatilityQueries.skewmap({}, true));
  const [picks, setPicks] = useState(NO_PICKS);

  const pickMonth = useCallback(
    async (product: string, expiry: string, isMain: boolean) => {
      if (isMain) return setPicks((current) => backToMainMonth(current, product));
      setPicks((current) => awaitMonth(current, product, expiry));
      const asked = { [product]: expiry };
      try {
        const reply = await client.fetchQuery(volatilityQueries.skewmap(asked, true));
        setPicks((current) => receiveMonths(current, asked, reply));
        // The request succeeded but has no record for this month, so the card keeps its former
        // smile.
        if (!reply[product]?.exp_data[expiry])
          toast.info('暂无数据', { description: `${product} ${formatYYMM(expiry)} 还没有波动率曲线` });
      } catch {
        toast.error('获取数据失败', { description: '请稍后重试' });
      }
      // Runs after success and failure alike. It ends the wait if no record came, and does nothing
      // if another month is awaited by now.
      setPicks((current) => giveUpMonth(current, product, expiry));
    },
    [client],
  );

  async function refresh(): Promise<void> {
    // A failure is thrown to the caller, and the picks are then not asked for.
    const { data = {} } = await main.refetch({ throwOnError: true });
    const asked = listedPicks(picks, data);
    // With nothing picked, the request would be the same as the main one just made.
    if (Object.keys(asked).length === 0) return;
    // Makes fetchQuery ask the server even if the cache has a recent answer.
    const reply = await client.fetchQuery({ ...volatilityQueries.skewmap(asked, true), staleTime: 0 });
    setPicks((current) => receiveMonths(current, asked, reply));
  }

  return { main, picks, pickMonth, refresh };
}
