import type { ChartImp } from '@/charts/candlestick/chart';
import { DAY_MS } from '@/shared-core/clock';
import { BAR_SPACE_MAX, CHART_RIGHT_OFFSET } from '../../../shared/candles/chart/chart-constants';
import { candleWidth } from '../../../shared/candles/chart/chart-viewport';

/** What of the bars a chart has shown. */
export interface ChartSight {
  readonly barSpace: number;
  /** Of the bar at the right edge; null while the newest one is in sight. */
  readonly lastTime: number | null;
}

export type Wish =
  | { readonly kind: 'sight'; readonly sight: ChartSight }
  /** So many days up to now, in bars no narrower than the least space in pixels. */
  | { readonly kind: 'days'; readonly days: number; readonly leastSpace: number };

/** Brings a stretch of time onto a chart, for which older bars may have to come. The user's own zoom ends it. */
export class SightSeeker {
  readonly #chart: ChartImp;
  #wish: Wish | null = null;
  #barCount = 0;

  constructor(chart: ChartImp) {
    this.#chart = chart;
    const end = () => {
      this.#wish = null;
    };
    chart.subscribeAction('onZoom', end);
    chart.subscribeAction('onScroll', end);
  }

  want(wish: Wish): void {
    this.#wish = wish;
    this.#barCount = 0;
    this.follow();
  }

  /** After more bars have come. */
  follow(): void {
    const { length } = this.#chart.getDataList();
    if (!this.#wish || length === 0 || length === this.#barCount || candleWidth(this.#chart) <= 0) return;
    this.#barCount = length;
    const wish = this.#wish;
    const isReached = wish.kind === 'days' ? this.#showDays(wish) : this.#showAgain(wish.sight);
    // Scrolling is not the user's here.
    this.#wish = isReached ? null : wish;
  }

  /** Undefined until there are bars, unless it is known by then what shall be seen. */
  read(): ChartSight | undefined {
    if (this.#wish?.kind === 'sight') return this.#wish.sight;
    const bars = this.#chart.getDataList();
    if (bars.length === 0) return undefined;
    const { to } = this.#chart.getVisibleRange();
    const lastTime = to < bars.length ? (bars[to - 1]?.timestamp ?? null) : null;
    return { barSpace: this.#chart.getBarSpace().bar, lastTime };
  }

  #showDays({ days, leastSpace }: Wish & { kind: 'days' }): boolean {
    const bars = this.#chart.getDataList();
    const from = bars.at(-1)!.timestamp - days * DAY_MS;
    const shown = bars.length - bars.findIndex(({ timestamp }) => timestamp > from);
    const space = (candleWidth(this.#chart) - CHART_RIGHT_OFFSET) / shown;
    this.#chart.setBarSpace(Math.min(BAR_SPACE_MAX, Math.max(leastSpace, space)));
    this.#chart.setOffsetRightDistance(CHART_RIGHT_OFFSET);
    return bars[0]!.timestamp <= from || space <= leastSpace;
  }

  #showAgain({ barSpace, lastTime }: ChartSight): boolean {
    const bars = this.#chart.getDataList();
    this.#chart.setBarSpace(barSpace);
    if (lastTime === null) return true;
    // At its first bar the chart asks for older ones.
    this.#chart.scrollToDataIndex(
      Math.max(
        0,
        bars.findLastIndex(({ timestamp }) => timestamp <= lastTime),
      ),
    );
    return bars[0]!.timestamp <= lastTime;
  }
}
