import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { tradingViewQueries } from '@/http/charts/trading-view-queries';
import { toChartYYMM } from '@/shared-core/instruments/expiry';
import { everySecond } from '../../../ground/window/second-hand';
import type { LightChartSymbol } from '../page-contract';
import { isJustBeforeOpen } from './before-open';

/** Whether the month opens within three minutes. */
export function usePreMarketStatus({ profile, expiry }: LightChartSymbol): boolean {
  const { data } = useQuery(tradingViewQueries.symbol(`${profile.productUnd}${toChartYYMM(expiry)}`));
  const [isBefore, setIsBefore] = useState(false);
  useEffect(() => {
    const look = () => setIsBefore(Boolean(data) && isJustBeforeOpen({ ...data }, Date.now()));
    look();
    return everySecond(look);
  }, [data]);
  return isBefore;
}
