import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { Bar } from '@/charts/canvas/contract';
import type { SeriesHandle } from '@/charts/canvas/scene/series';
import type { ChartBar } from '../../../shared/candles/loader/bars-feed';
import { isLiveChange } from '../../../shared/canvas-chart/is-live-change';

export interface ShownBars {
  /** Another one is another chart: it is shown whole. */
  key: string;
  bars: readonly ChartBar[];
  /** So many have happened; the others only keep their places. */
  count: number;
  withVolume: boolean;
  withIv: boolean;
  ivColor: string;
}

interface IvPoint {
  time: number;
  value?: number;
}

/** A bar that has yet to come keeps its place, too. */
const ivPointOf = ({ time, iv }: Pick<ChartBar, 'time' | 'iv'>): IvPoint =>
  iv === undefined ? { time } : { time, value: iv };

/** Brings a list of bars onto a chart with the smallest change that does it: with each price only the last bar. */
export class BarsOnChart {
  readonly #chart: CanvasChart;
  #key = '';
  #bars: readonly Bar[] = [];
  #isReplay = false;
  #volume: SeriesHandle<Bar> | undefined;
  #iv: SeriesHandle<IvPoint> | undefined;
  #ivColor = '';

  constructor(chart: CanvasChart) {
    this.#chart = chart;
  }

  show({ key, bars, count, withVolume, withIv, ivColor }: ShownBars): void {
    this.#ivColor = ivColor;
    const shown =
      count < bars.length ? bars.map((bar, index) => (index < count ? bar : { time: bar.time })) : bars;
    const before = this.#bars;
    const isNew = key !== this.#key || before[0]?.time !== shown[0]?.time;
    const isLive = !isNew && isLiveChange(before, shown);
    const last = shown.at(-1);
    const { from, to } = this.#chart.viewport.visibleLogicalRange;
    const isWhole = from <= 1 && to >= before.length - 1;
    const isReplay = count < bars.length;
    const isFollowing = this.#chart.isAtRealtime() || (this.#isReplay && !isReplay);
    this.#isReplay = isReplay;

    if (isNew) {
      // A price axis that was moved by hand may reach nowhere near these bars.
      this.#chart.setAutoScale(true);
      this.#chart.setData(shown);
    } else if (shown !== before) this.#chart.applyCandleDelta(before, shown);
    this.#key = key;
    this.#bars = shown;

    const hadVolume = this.#volume !== undefined;
    this.#toggleVolume(withVolume);
    if (isLive && hadVolume && last) this.#volume?.updateData(last);
    else if (shown !== before || !hadVolume) this.#volume?.setData(shown);

    const hadIv = this.#iv !== undefined;
    this.#toggleIv(withIv);
    if (isLive && hadIv && last) this.#iv?.updateData(ivPointOf(last));
    else if (shown !== before || !hadIv) this.#iv?.setData(shown.map((bar) => ivPointOf(bar)));

    // Whoever sees the whole day goes on seeing it, also when the chart has been there since its first minute.
    if (isNew || (isWhole && shown.length !== before.length)) this.#chart.fitContent();
    else if (isReplay) this.#keepInView(count - 1);
    // By itself the chart only follows when no older bar has changed.
    else if (isFollowing && !this.#chart.isAtRealtime()) this.#chart.scrollToRealtime();
  }

  /** Whoever looks closely at a part of the day is taken along by the replay. */
  #keepInView(index: number): void {
    const { from, to } = this.#chart.viewport.visibleLogicalRange;
    if (index >= from && index <= to) return;
    const shift = index - (from + (to - from) * 0.8);
    this.#chart.setVisibleLogicalRange({ from: from + shift, to: to + shift });
  }

  #toggleVolume(isOn: boolean): void {
    if (isOn === (this.#volume !== undefined)) return;
    if (this.#volume) this.#volume.remove();
    this.#volume = isOn
      ? this.#chart.series.addHistogram({
          id: 'gex-volume',
          name: '成交量',
          scale: 'overlay',
          valueSource: 'volume',
          zOrder: 0,
        })
      : undefined;
  }

  #toggleIv(isOn: boolean): void {
    if (isOn === (this.#iv !== undefined)) return;
    if (this.#iv) this.#iv.remove();
    this.#iv = isOn
      ? this.#chart.series.addLine({
          id: 'gex-iv',
          name: 'ATM IV',
          scale: 'new-left',
          priceScale: { minMove: 0.01, formatter: { format: (value) => `${value.toFixed(2)}%` } },
          color: () => this.#ivColor,
          lineWidth: 1.7,
          smooth: true,
          zOrder: 0,
          lastValue: { labelVisible: true, markerVisible: true, lineVisible: false },
        })
      : undefined;
  }
}
