import type { ChartImp } from '@/charts/candlestick/chart';
import { DAY_MS } from '@/shared-core/clock';
import { BAR_SPACE_MAX, CHART_RIGHT_OFFSET } from '../../../shared/candles/chart/chart-constants';
import { candleWidth } from '../../../shared/candles/chart/chart-viewport';

interface Wish {
  readonly days: number;
  /** Bars are made no narrower for it, in pixels. */
  readonly leastSpace: number;
}

/** Brings so many days onto a chart: older bars are fetched for it, and the user's own zoom ends it. */
export class TimeframeView {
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

  want(days: number, leastSpace: number): void {
    this.#wish = { days, leastSpace };
    this.#barCount = 0;
    this.follow();
  }

  /** After more bars have come, or another width. */
  follow(): void {
    const bars = this.#chart.getDataList();
    const width = candleWidth(this.#chart) - CHART_RIGHT_OFFSET;
    const [first, last] = [bars[0], bars.at(-1)];
    if (!this.#wish || !first || !last || width <= 0 || bars.length === this.#barCount) return;
    this.#barCount = bars.length;
    const { days, leastSpace } = this.#wish;
    const from = last.timestamp - days * DAY_MS;
    const shown = bars.length - bars.findIndex(({ timestamp }) => timestamp > from);
    this.#chart.setBarSpace(Math.min(BAR_SPACE_MAX, Math.max(leastSpace, width / shown)));
    this.#chart.setOffsetRightDistance(CHART_RIGHT_OFFSET);
    if (first.timestamp <= from || width / shown <= leastSpace) this.#wish = null;
  }
}
