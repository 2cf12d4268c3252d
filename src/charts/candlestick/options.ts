import type { ZoneClock } from '@/charts/surface/zone-clock';
import type { Bar } from './bar';
import type { FormatDateType } from './contract';
import type { DeepPartial, Styles } from './styles/style-types';

export type PaneOptions = {
  id: string;
  /** A wish; the layout cuts it down when space is short. */
  height: number;
  minHeight: number;
  dragEnabled: boolean;
  order: number;
  /** Any other state than these two collapses the pane to its least height. */
  state: 'normal' | 'maximize' | 'minimize';
};

/** A value from 1 on is in pixels, below it a share of the range. */
export type AxisGap = { top: number; bottom: number };

export type YAxisDefaults = {
  reverse: boolean;
  inside: boolean;
  position: 'left' | 'right';
  scrollZoomEnabled: boolean;
  needWidget: boolean;
  gap: AxisGap;
};

export type LayoutOptions = {
  barSpaceLimit: { min: number; max: number };
  pane: Omit<PaneOptions, 'id'>;
  yAxis: YAxisDefaults;
};

export const getDefaultLayoutOptions = (): LayoutOptions => ({
  barSpaceLimit: { min: 1, max: 50 },
  pane: { minHeight: 30, dragEnabled: true, order: 0, height: 100, state: 'normal' },
  yAxis: {
    reverse: false,
    inside: false,
    position: 'right',
    scrollZoomEnabled: true,
    needWidget: true,
    gap: { top: 0.2, bottom: 0.1 },
  },
});

export type Formatter = {
  formatDate(params: {
    dateTimeFormat: ZoneClock;
    timestamp: number;
    template: string;
    type: FormatDateType;
  }): string;
  formatBigNumber(value: string | number): string;
  /** A further text beside the last price; none when empty. */
  formatExtendText(params: { type: 'last_price'; data: Bar; index: number }): string;
};

/** Under which place bars stay while their width changes. */
export type ZoomAnchorType = 'cursor' | 'last_bar';
export type ZoomAnchor = { main: ZoomAnchorType; xAxis: ZoomAnchorType };
export type HotkeySettings = { enabled: boolean; exclude: string[] };

/** A registered name, or part of a style tree. */
export type StylesInput = string | DeepPartial<Styles>;

export type ChartOptions = {
  styles?: StylesInput;
  locale?: string;
  timezone?: string;
  formatter?: Partial<Formatter>;
  thousandsSeparator?: { sign: string };
  decimalFold?: { threshold: number };
  zoomAnchor?: ZoomAnchorType | Partial<ZoomAnchor>;
  hotkey?: Partial<HotkeySettings>;
  layout?: DeepPartial<LayoutOptions>;
};
