import { MINUTE_MS } from '@/shared-core/clock';
import { currencyOf } from '@/shared-core/format/currency';
import { getStrategyMetrics } from '@/strategy-core/display/strategy-metrics';
import type {
  BundleRequest,
  ComputedBundle,
  DailyTimeSeries,
  StrategySessionDeps,
} from '@/strategy-core/session/session-types';
import { VendorStrategyAdapter } from '@/strategy-core/session/vendor-strategy-adapter';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import { generatePricePoints } from '@/strategy-core/table/price-points';
import { formatTableData } from '@/strategy-core/table/profit-table';
import {
  createStrategyTimelineResult,
  generateTimeline,
  type StrategyTimeline,
  type Timeline,
  type TimelinePoint,
} from '@/strategy-core/table/timeline';

/** The chart's points lie on a grid of their own, so that they don't depend on its size on the screen. */
const CHART_WIDTH = 1200;
const CHART_HEIGHT = 600;

/** One strategy, and what its chart and table show. */
export class StrategyEngine implements StrategySessionDeps {
  readonly adapter: VendorStrategyAdapter;
  /** The last ones: a timeline changes with the month and its width, and from minute to minute. */
  #timelines: Partial<Record<'chart' | 'table', { key: string; timeline: Timeline }>> = {};
  /** The points of the chart's timeline: the same as long as that is. */
  #points?: { of: Timeline; result: StrategyTimeline };

  constructor(definitionId?: number) {
    this.adapter = new VendorStrategyAdapter(definitionId);
  }

  readonly clearCache = (): void => {
    this.#timelines = {};
  };

  readonly computeBundle = (request: BundleRequest): ComputedBundle | undefined => {
    const strategy = this.adapter.getCurrentStrategy();
    if (!strategy) return undefined;
    const { outputType, impliedRange, tableWidth, tableHeight } = request;
    const range = impliedRange.currentValue;
    const chartTimeline = this.#getTimeline('chart', strategy, CHART_WIDTH);
    const tableTimeline = this.#getTimeline('table', strategy, tableWidth);
    const pricePoints = generatePricePoints(tableHeight, strategy, range);
    const { table, rows, maxValue, minValue } = this.adapter.calculateStrategyTableData({
      pricingTimes: tableTimeline.times,
      pricePoints,
      outputType,
    });
    return {
      timeline: this.#getPoints(chartTimeline),
      table: formatTableData(tableTimeline, rows, table, maxValue, minValue),
      fullTimeSeries: request.includeFullSeries
        ? { fullTimeSeries: this.#getDailySeries(strategy, chartTimeline, range, outputType) }
        : undefined,
    };
  };

  readonly getMetrics: StrategySessionDeps['getMetrics'] = (underlyingPriceFormat, profile) => {
    const strategy = this.adapter.getCurrentStrategy();
    return strategy && getStrategyMetrics(strategy.stats, underlyingPriceFormat, currencyOf(profile));
  };

  #getPoints(timeline: Timeline): StrategyTimeline {
    if (this.#points?.of !== timeline) {
      this.#points = { of: timeline, result: createStrategyTimelineResult(timeline) };
    }
    return this.#points.result;
  }

  #getTimeline(use: 'chart' | 'table', { earliestSeries }: Strategy, width: number): Timeline {
    if (!earliestSeries) throw new Error('Failed to resolve strategy timeline');
    const minute = Math.floor(earliestSeries.schedule.now.toMillis() / MINUTE_MS);
    const key = `${earliestSeries.value}/${earliestSeries.settlementDate.toMillis()}/${width}/${minute}`;
    const known = this.#timelines[use];
    if (known?.key === key) return known.timeline;
    const timeline = generateTimeline(earliestSeries, width);
    this.#timelines[use] = { key, timeline };
    return timeline;
  }

  /** The values of each calendar day, as its last moment has them. */
  #getDailySeries(
    strategy: Strategy,
    { times }: Timeline,
    range: number,
    outputType: OutputType,
  ): DailyTimeSeries[] {
    const lastOfDays = times.filter((time, index) => !isSameDay(time, times[index + 1]));
    const pricePoints = generatePricePoints(CHART_HEIGHT, strategy, range, true);
    const request = { pricingTimes: lastOfDays, pricePoints, outputType };
    const { table } = this.adapter.calculateStrategyTableData(request);
    return lastOfDays.map(({ date: { year, month, day }, dte }) => ({
      time: { year, month, day },
      timelineData: table[dte] ?? {},
    }));
  }
}

const isSameDay = ({ date }: TimelinePoint, next: TimelinePoint | undefined) =>
  next !== undefined && date.hasSame(next.date, 'day');
