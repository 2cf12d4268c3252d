import { useMemo } from 'react';
import type { PricePoint, VolatilityPoint } from '@/shared-core/series/series-points';
import { formatOptionTimeSeriesData } from './chart-points';
import { SeriesChart, type SeriesChartProps } from './SeriesChart';
import { OPTION_SERIES } from './series-kinds';

interface Props extends SeriesChartProps {
  data: readonly PricePoint[];
  ivData: readonly VolatilityPoint[];
}

/** The intraday chart of an option, with the lots that buyers and sellers took. */
export function OptionSeriesContent({ data, ivData, ...props }: Props) {
  const points = useMemo(() => formatOptionTimeSeriesData(data, ivData), [data, ivData]);
  return <SeriesChart {...props} points={points} kind={OPTION_SERIES} />;
}
