import { useQuery } from '@tanstack/react-query';
import { useSyncExternalStore } from 'react';
import { marketQueries } from '@/http/market/market-queries';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import { useKlineChartPriceValue } from '../../../shared/candles/values/kline-price';
import type { ChartWidget } from '../chart/chart-widget';

/** The close before the trading day of the last price; without a quote, as after the close, the service knows it. */
export function usePreClose({ series, snapshots }: ChartWidget): number | undefined {
  const shown = useSyncExternalStore(series.subscribe, series.getSnapshot);
  const quoted = useKlineChartPriceValue('preClose', shown, snapshots);
  const isUnknown = quoted === 0 && shown.ticker !== '';
  const { data } = useQuery({ ...marketQueries.lastBar(shown.ticker), enabled: isUnknown });
  if (quoted !== 0) return quoted;
  return isDisplayablePrice(data?.pre_close) ? data.pre_close : undefined;
}
