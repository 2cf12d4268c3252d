import type { CrosshairOptions } from './contract';
import type {
  CanvasChartOptionsPatch,
  LastPriceOptions,
  LegendOptions,
  SeriesType,
  StatusMessages,
  TimePrecision,
  TitleAlign,
  TooltipOptions,
} from './options';

/** What of a chart's look can change while it stands. */
export type ChartLook = {
  seriesType: SeriesType;
  smooth: boolean | number;
  baselinePrice: number | undefined;
  baselineGuideLineVisible: boolean;
  crosshair: CrosshairOptions;
  lastPrice: LastPriceOptions;
  title: string;
  titleAlign: TitleAlign;
  watermark: string;
  legend: LegendOptions;
  tooltip: TooltipOptions;
  statusMessages: StatusMessages;
  timePrecision: TimePrecision;
};

const DEFAULT_LOOK: ChartLook = {
  seriesType: 'candlestick',
  smooth: 0,
  baselinePrice: undefined,
  baselineGuideLineVisible: false,
  crosshair: { mode: 'magnet', visible: true },
  lastPrice: { visible: true, lineVisible: true, labelVisible: true, markerVisible: true },
  title: '',
  titleAlign: 'right',
  watermark: '',
  legend: { visible: true, position: 'right' },
  tooltip: {
    visible: true,
    mode: 'fixed',
    position: 'top-right',
    offsetX: 0,
    offsetY: 0,
    fields: ['time', 'open', 'high', 'low', 'close', 'volume', 'change', 'changePercent', 'ma'],
  },
  statusMessages: { loading: '加载中…', empty: '暂无数据', error: '加载失败' },
  timePrecision: 'minute',
};

/** Members that are there but empty don't count: a caller hands on what it has. */
function given<T extends object>(patch: T | undefined): Partial<T> {
  return Object.fromEntries(
    Object.entries(patch ?? {}).filter(([, value]) => value !== undefined),
  ) as Partial<T>;
}

/** The look after a change; what the change doesn't name stays. */
export function changeLook(look: ChartLook, patch: CanvasChartOptionsPatch): ChartLook {
  const { baseline, lastPrice = {}, crosshair, legend, tooltip, statusMessages } = patch;
  const { animation: _, ...marks } = lastPrice;
  const { seriesType, smooth, title, titleAlign, watermark, timePrecision } = patch;
  return {
    ...look,
    ...given({ seriesType, smooth, title, titleAlign, watermark, timePrecision }),
    baselinePrice: baseline && 'price' in baseline ? (baseline.price ?? undefined) : look.baselinePrice,
    baselineGuideLineVisible: baseline?.guideLineVisible ?? look.baselineGuideLineVisible,
    crosshair: { ...look.crosshair, ...given(crosshair) },
    lastPrice: { ...look.lastPrice, ...given(marks) },
    legend: { ...look.legend, ...given(legend) },
    tooltip: { ...look.tooltip, ...given(tooltip) },
    statusMessages: { ...look.statusMessages, ...given(statusMessages) },
  };
}

export const createLook = (options: CanvasChartOptionsPatch): ChartLook => changeLook(DEFAULT_LOOK, options);
