import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { BASE_COLORS } from '@/ui/colors';
import {
  type ChartDescription,
  type ChartSeries,
  dashed,
  defaultAxisConfig,
  type HoveredItem,
} from '../../market-parts/smile/chart-description';
import {
  createStrikeOpenInterestBarSeries,
  openInterestRange,
} from '../../market-parts/smile/open-interest-series';
import { TODAY_VOLATILITY, YESTERDAY_VOLATILITY } from '../../market-parts/smile/smile-looks';
import { FORWARD_LINE_DASH } from '../../market-parts/smile/smile-options';
import { formatOptionBarTooltip } from '../../market-parts/smile/smile-tips';
import { strikeLabels } from '../../market-parts/smile/strike-labels';
import { isStrikeOpenInterestSeriesName } from '../../market-parts/smile/strike-open-interest';
import { IV_SERIES } from './iv-points';
import type { SmileModel } from './smile-model';

export interface SmileView {
  /** There is no room for the names of the axes, nor for much beside the curves. */
  readonly isNarrow: boolean;
  /** Above the curves, in pixels: a low chart has no legend there, the lowest nothing at all. */
  readonly head: number;
  /** Where the underlying stands. */
  readonly underlying: number | undefined;
  readonly forwardYesterday: unknown;
  /** Marked by a click on today's curve. */
  readonly selectedStrike: number | null;
}

/** Room for the legend, with the names of the axes. */
const LEGEND_HEAD = 40;

/** As the prices of the underlying stand in the chart. */
export const smileHead = (height: number): number => (height < 96 ? 8 : height < 160 ? 32 : LEGEND_HEAD);

const AXIS_COLOR = 'var(--zent-chart-axis)';
const NO_TIP = { show: false };

const across = (name: string, xAxis: number | null | undefined, lineStyle: object) =>
  xAxis == null ? [] : [{ name, xAxis, lineStyle }];

function todaySeries({ todayLine }: SmileModel, view: SmileView): ChartSeries {
  return {
    name: TODAY_VOLATILITY,
    type: 'line',
    smooth: 0.25,
    showAllSymbol: true,
    symbolSize: 6,
    itemStyle: { color: BASE_COLORS.purple },
    lineStyle: { color: BASE_COLORS.purple },
    emphasis: { disabled: true },
    tooltip: NO_TIP,
    data: todayLine.map((value) => ({
      value,
      symbol: value[0] === view.selectedStrike ? 'circle' : 'emptyCircle',
    })),
    markLine: {
      symbol: 'none',
      label: { show: false },
      tooltip: NO_TIP,
      silent: true,
      precision: 4,
      animation: false,
      data: [
        ...across('underlying', view.underlying, {
          type: 'solid',
          width: 2,
          color: 'var(--smile-underlying)',
        }),
        ...across('yesterday_forward', toFiniteNumberOrNull(view.forwardYesterday) || null, {
          ...dashed(FORWARD_LINE_DASH),
          width: 1,
          color: 'var(--smile-forward-yesterday)',
        }),
      ],
    },
  };
}

/** Bids point up and asks down: the two triangles of a quote look at each other. */
const triangles = ({ ivPoints }: SmileModel): ChartSeries[] =>
  IV_SERIES.map(({ name, optionType, priceType }, index) => ({
    name,
    type: 'scatter',
    symbol: 'triangle',
    symbolSize: 12,
    symbolRotate: priceType === 'bid' ? 0 : 180,
    itemStyle: {
      color: optionType === 'C' ? 'var(--zent-red)' : 'var(--zent-green)',
      opacity: priceType === 'bid' ? 0.5 : 1,
    },
    tooltip: NO_TIP,
    data: ivPoints[index] ?? [],
  }));

const yesterdaySeries = ({ yesterdayLine }: SmileModel): ChartSeries => ({
  name: YESTERDAY_VOLATILITY,
  type: 'line',
  symbol: 'circle',
  symbolSize: 4,
  showAllSymbol: true,
  silent: true,
  itemStyle: { color: BASE_COLORS.lightgray },
  lineStyle: { type: 'dotted', color: BASE_COLORS.lightgray },
  tooltip: NO_TIP,
  data: yesterdayLine,
});

/** The smile of a live chain, its triangles and the open interest below. */
export function describeSmile(model: SmileModel, view: SmileView): ChartDescription {
  const axis = {
    ...defaultAxisConfig,
    nameTextStyle: { color: AXIS_COLOR },
    axisLabel: { color: AXIS_COLOR, hideOverlap: true },
  };
  const isLow = view.head < LEGEND_HEAD;
  const hasNames = !view.isNarrow && !isLow;
  const rounded = (sign: string) => (value: number) => `${Math.round(value)}${sign}`;
  const barData = { ...model.openInterest.records, ...model.deltas };
  return {
    animation: false,
    legend: {
      show: !isLow,
      top: 10,
      left: 'center',
      itemWidth: 15,
      itemHeight: 10,
      textStyle: { color: 'var(--foreground)', fontSize: 12 },
      formatter: (name: string) => (name === TODAY_VOLATILITY ? '今日' : '昨日'),
      data: [TODAY_VOLATILITY, YESTERDAY_VOLATILITY],
      selected: {},
    },
    grid: {
      top: view.head,
      bottom: isLow ? 4 : 30,
      ...(view.isNarrow ? { left: 8, right: 8 } : { left: 40, right: 60 }),
      outerBoundsMode: 'same',
      outerBoundsContain: 'axisLabel',
    },
    tooltip: {
      trigger: 'item',
      hideDelay: 100,
      confine: true,
      formatter: (item: HoveredItem) =>
        isStrikeOpenInterestSeriesName(item.seriesName) ? formatOptionBarTooltip(item, barData) : '',
    },
    xAxis: {
      ...axis,
      min: model.minStrike,
      max: model.maxStrike,
      axisLabel: {
        ...axis.axisLabel,
        ...strikeLabels(model.strikes, view.isNarrow ? 6 : 12),
        formatter: (strike: number) => String(strike),
      },
    },
    yAxis: [
      {
        ...axis,
        scale: true,
        minInterval: 1,
        name: hasNames ? '隐波' : '',
        nameTextStyle: { ...axis.nameTextStyle, align: 'right' },
        axisLabel: { ...axis.axisLabel, formatter: rounded('%') },
      },
      {
        ...axis,
        name: hasNames ? '持仓量' : '',
        nameTextStyle: { ...axis.nameTextStyle, align: 'left' },
        ...openInterestRange({ ...axis.axisLabel, formatter: rounded('') }),
      },
    ],
    series: [
      todaySeries(model, view),
      ...triangles(model),
      // Always there, if empty: descriptions are merged, and one that lacked it would leave the old curve.
      yesterdaySeries(model),
      ...createStrikeOpenInterestBarSeries(model.openInterest.bars),
    ],
  };
}
