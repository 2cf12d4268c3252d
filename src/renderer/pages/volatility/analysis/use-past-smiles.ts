import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useMemo, useState } from 'react';
import { toast } from '@/components/toast/toast';
import { marketQueries } from '@/http/market/market-queries';
import type { PastSurfaceReply } from '@/http/volatility/volatility-contract';
import { volatilityQueries } from '@/http/volatility/volatility-queries';
import type { VolatilityHistoryOverlay } from '../../../shared/market-parts/smile/past-smiles';
import { listPastDates } from './past-dates';

const HISTORY_OVERLAY_MAX_DATES = 8;
/** By the place of a date in the list; the eighth has the first one's again. */
export const PAST_SURFACE_COLORS = [1, 2, 3, 4, 5, 6, 7].map((place) => `var(--past-smile-${place})`);

type ByDate<Value> = Readonly<Record<string, Value>>;

interface PastSmiles {
  /** The product that all the rest belongs to. */
  readonly symbolId: string;
  readonly surfaces: ByDate<PastSurfaceReply>;
  readonly shown: ByDate<boolean>;
  readonly awaited: ByDate<boolean>;
}

const nothingOf = (symbolId: string): PastSmiles => ({ symbolId, surfaces: {}, shown: {}, awaited: {} });

/** The smiles of past days, which the user lays over those of today. `yesterday` is the day before on the charts. */
export function usePastSmiles(symbolId: string, yesterday: string) {
  const client = useQueryClient();
  const holidays = useQuery(marketQueries.holidays());
  const [state, setState] = useState(() => nothingOf(symbolId));
  if (state.symbolId !== symbolId) setState(nothingOf(symbolId));

  const dates = useMemo(
    () =>
      holidays.data &&
      listPastDates({
        yesterday,
        now: Date.now(),
        holidays: holidays.data,
        count: HISTORY_OVERLAY_MAX_DATES,
      }),
    [yesterday, holidays.data],
  );

  async function load(date: string): Promise<void> {
    /** Not for another product, nor for a user who has changed his mind. */
    const receive = (surfaces: ByDate<PastSurfaceReply>) =>
      setState((current) => {
        if (current.symbolId !== symbolId || !current.awaited[date]) return current;
        return {
          ...current,
          surfaces: { ...current.surfaces, ...surfaces },
          shown: { ...current.shown, [date]: date in surfaces },
          awaited: { ...current.awaited, [date]: false },
        };
      });
    try {
      const surface = await client.fetchQuery(volatilityQueries.pastSurface(symbolId, date));
      const isEmpty = Object.keys(surface ?? {}).length === 0;
      if (isEmpty) toast.info('暂无数据', { description: `${date} 没有波动率曲线` });
      receive(isEmpty ? {} : { [date]: surface });
    } catch (error) {
      console.warn(`加载${date}的数据失败:`, error);
      toast.error('获取数据失败', { description: `${date} 的波动率曲线没有加载，请稍后重试` });
      receive({});
    }
  }

  function toggle(date: string): void {
    const flip = (field: 'shown' | 'awaited') =>
      setState((current) => ({ ...current, [field]: { ...current[field], [date]: !current[field][date] } }));
    flip(state.surfaces[date] ? 'shown' : 'awaited');
    if (!state.surfaces[date] && !state.awaited[date]) void load(date);
  }

  const { surfaces, shown, awaited } = state;
  const overlay = useMemo<VolatilityHistoryOverlay>(
    () => ({ data: surfaces, overlay: shown, colors: PAST_SURFACE_COLORS, dates }),
    [surfaces, shown, dates],
  );
  return {
    overlay,
    control: {
      dates,
      shown,
      awaited,
      onToggle: toggle,
      isError: holidays.isError && !holidays.data,
      onRetry: () => void holidays.refetch(),
    },
  };
}
