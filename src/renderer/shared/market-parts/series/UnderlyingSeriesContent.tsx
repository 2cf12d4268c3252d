import { useMemo } from 'react';
import type { PricePoint, VolatilityPoint } from '@/shared-core/series/series-points';
import { formatUnderlyingTimeSeriesData } from './chart-points';
import { SeriesChart, type SeriesChartProps } from './SeriesChart';
import { UNDERLYING_SERIES } from './series-kinds';

interface Props extends SeriesChartProps {
  data: readonly PricePoint[];
  atmvData: readonly VolatilityPoint[];
}

/** The intraday chart of a future or a fund, with the volatility of its options at the money. */
export function UnderlyingSeriesContent({ data, atmvData, ...props }: Props) {
  const points = useMemo(() => formatUnderlyingTimeSeriesData(data, atmvData), [data, atmvData]);
  return <SeriesChart {...props} points={points} kind={UNDERLYING_SERIES} />;
}
