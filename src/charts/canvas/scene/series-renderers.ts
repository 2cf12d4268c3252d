import type { ChartTheme, ColorSource, SeriesRenderer } from '../contract';
import type { ChartLook } from '../look';
import type { SeriesType } from '../options';
import { BaselineSeriesRenderer } from '../paint/series/baseline-series';
import {
  BarSeriesRenderer,
  type CandlestickColors,
  CandlestickSeriesRenderer,
  HollowCandlestickSeriesRenderer,
} from '../paint/series/candlestick-series';
import { ColumnSeriesRenderer, HistogramSeriesRenderer } from '../paint/series/column-series';
import { AreaSeriesRenderer, CloseLineSeriesRenderer } from '../paint/series/line-series';
import { resolveSmooth } from '../paint/series/store-line';
import type { CandlestickStore } from '../store/candlestick-store';
import type { ManagedSeriesType } from './managed-series';
import type { SeriesOptions } from './series-options';

type Ground = { store: CandlestickStore; theme: ChartTheme; barWidthRatio: number };

function candleColors({ series }: ChartTheme): CandlestickColors {
  return {
    upColor: () => series.up.body,
    downColor: () => series.down.body,
    upBorderColor: () => series.up.border,
    downBorderColor: () => series.down.border,
    upWickColor: () => series.up.wick,
    downWickColor: () => series.down.wick,
  };
}

/** Of the primary series. Colours are read from the theme at every painting. */
export function createPrimarySeriesRenderer(
  type: SeriesType,
  { store, theme, barWidthRatio }: Ground,
  look: () => ChartLook,
): SeriesRenderer {
  const { series } = theme;
  const smoothFactor = resolveSmooth(look().smooth);
  const bars = { store, barWidthRatio };
  const colors = candleColors(theme);
  const color = () => series.line;
  switch (type) {
    case 'line':
      return new CloseLineSeriesRenderer({ store, color, smoothFactor });
    case 'area':
      return new AreaSeriesRenderer({ store, color, fillColor: () => series.area, smoothFactor });
    case 'baseline':
      return new BaselineSeriesRenderer({
        store,
        smoothFactor,
        topLineColor: colors.upColor,
        bottomLineColor: colors.downColor,
        guideLineVisible: look().baselineGuideLineVisible,
        baselinePrice: () => look().baselinePrice,
      });
    case 'bar':
      return new BarSeriesRenderer({ ...bars, ...colors });
    case 'hollow-candlestick':
      return new HollowCandlestickSeriesRenderer({ ...bars, ...colors });
    case 'histogram': {
      const one = () => series.bar;
      return new HistogramSeriesRenderer({ ...bars, upColor: one, downColor: one });
    }
    case 'columns':
      return new ColumnSeriesRenderer({ ...bars, ...colors });
    default:
      return new CandlestickSeriesRenderer({ ...bars, ...colors });
  }
}

/** Of a managed series, with the colour that legend and labels give it. */
export function createManagedSeriesRenderer(
  type: ManagedSeriesType,
  { store, theme, barWidthRatio }: Ground,
  options: SeriesOptions,
): { renderer: SeriesRenderer; color: ColorSource } {
  const { series } = theme;
  const { autoscale = true, upColor, downColor, baselinePrice, lineWidth = 1.5, lineDash = [] } = options;
  const smoothFactor = resolveSmooth(options.smooth);
  const own = upColor || downColor;
  const up = upColor ?? (() => series.up.body);
  const down = downColor ?? (() => series.down.body);
  const bars = { store, barWidthRatio, autoscale };
  switch (type) {
    case 'line': {
      const color = options.color ?? (() => series.line);
      return {
        color,
        renderer: new CloseLineSeriesRenderer({ store, color, lineWidth, autoscale, lineDash, smoothFactor }),
      };
    }
    case 'baseline': {
      const renderer = new BaselineSeriesRenderer({
        store,
        autoscale,
        smoothFactor,
        topLineColor: up,
        bottomLineColor: down,
        guideLineVisible: options.guideLineVisible ?? false,
        baselinePrice: typeof baselinePrice === 'function' ? baselinePrice : () => baselinePrice,
      });
      return { color: options.color ?? up, renderer };
    }
    case 'histogram': {
      const { valueSource = 'close' } = options;
      const upVolume = upColor ?? (() => series.volumeUp);
      const downVolume = downColor ?? (() => series.volumeDown);
      const colors = { upColor: upVolume, downColor: downVolume };
      return { color: up, renderer: new HistogramSeriesRenderer({ ...bars, ...colors, valueSource }) };
    }
    default: {
      const colors = own ? { upColor: up, downColor: down } : candleColors(theme);
      return { color: up, renderer: new CandlestickSeriesRenderer({ ...bars, ...colors }) };
    }
  }
}
