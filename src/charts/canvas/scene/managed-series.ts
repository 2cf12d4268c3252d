import type { ColorSource } from '../contract';
import type { LastPriceAnimationController } from '../paint/last-price-animation';
import type { ValueSource } from '../paint/series/column-series';
import type { CandlestickStore } from '../store/candlestick-store';
import type { LastValueOptions, SeriesOptions } from './series-options';

export type ManagedSeriesType = 'line' | 'baseline' | 'candlestick' | 'histogram';

/** A series that a page has added beside the primary one, and feeds itself. */
export type ManagedSeries = {
  id: string;
  type: ManagedSeriesType;
  ownsPane: boolean;
  paneId: string;
  scaleId: string;
  /** Its id in the chart's model. */
  seriesId: string;
  store: CandlestickStore;
  valueSource: ValueSource | undefined;
  lastValue: LastValueOptions | undefined;
  animation: LastPriceAnimationController | undefined;
  /** What it was made of, with the colours that it has. */
  options: SeriesOptions & { color: ColorSource };
};
