import { PaneIdConstants, UpdateLevel } from '../constants';
import type { Chart, ChartStore } from '../contract';
import {
  type ChartOptions,
  type Formatter,
  getDefaultLayoutOptions,
  type HotkeySettings,
  type LayoutOptions,
  type StylesInput,
  type ZoomAnchor,
  type ZoomAnchorType,
} from '../options';
import { getDefaultStyles } from '../styles/default-styles';
import type { DeepPartial, Styles } from '../styles/style-types';
import { getStyles } from '../styles/theme-styles';
import { formatDate, ZoneClock } from '../time/zone';
import { merge } from '../utils/merge';
import { formatBigNumber, formatFoldDecimal, formatThousands } from '../utils/number-text';

/** How the chart looks, writes and behaves. */
export class ChartSettings {
  readonly #chart: Pick<Chart, 'updatePane'>;
  readonly #styles = getDefaultStyles();
  readonly #layoutOptions = getDefaultLayoutOptions();
  #locale = 'en-US';
  #clock = new ZoneClock('');
  readonly #formatter: Formatter = {
    formatDate: ({ dateTimeFormat, timestamp, template }) => formatDate(dateTimeFormat, timestamp, template),
    formatBigNumber,
    formatExtendText: () => '',
  };
  readonly #thousands = {
    sign: ',',
    format: (value: string | number) => formatThousands(value, this.#thousands.sign),
  };
  readonly #fold = {
    threshold: 3,
    format: (value: string | number) => formatFoldDecimal(value, this.#fold.threshold),
  };
  readonly #zoomAnchor: ZoomAnchor = { main: 'cursor', xAxis: 'cursor' };
  readonly #hotkey: HotkeySettings = { enabled: true, exclude: [] };
  readonly #extendTextTimers: ReturnType<typeof setInterval>[] = [];

  /** Hands the present formatter on at every call, so that a replaced one takes effect at once. */
  readonly #innerFormatter: ReturnType<ChartStore['getInnerFormatter']> = {
    formatDate: (timestamp, template, type) =>
      this.#formatter.formatDate({ dateTimeFormat: this.#clock, timestamp, template, type }),
    formatBigNumber: (value) => this.#formatter.formatBigNumber(value),
    formatExtendText: (params) => this.#formatter.formatExtendText(params),
  };

  constructor(chart: Pick<Chart, 'updatePane'>, options: ChartOptions) {
    this.#chart = chart;
    if (options.layout) this.setLayoutOptions(options.layout);
    if (options.styles) this.setStyles(options.styles);
    if (options.locale) this.setLocale(options.locale);
    if (options.timezone) this.setTimezone(options.timezone);
    if (options.formatter) this.setFormatter(options.formatter);
    if (options.thousandsSeparator) this.setThousandsSeparator(options.thousandsSeparator);
    if (options.decimalFold) this.setDecimalFold(options.decimalFold);
    if (options.zoomAnchor) this.setZoomAnchor(options.zoomAnchor);
    if (options.hotkey) this.setHotkey(options.hotkey);
  }

  getStyles(): Styles {
    return this.#styles;
  }

  /** Laid over the present styles; a registered name changes only what it sets. */
  setStyles(value: StylesInput): void {
    const given = typeof value === 'string' ? getStyles(value) : value;
    if (!given) return;
    merge(this.#styles, given);
    const legends = given.candle?.tooltip?.legend?.template;
    if (Array.isArray(legends)) {
      this.#styles.candle.tooltip.legend.template = [
        ...legends,
      ] as Styles['candle']['tooltip']['legend']['template'];
    }
    const extendTexts = given.candle?.priceMark?.last?.extendTexts;
    if (extendTexts) {
      this.#styles.candle.priceMark.last.extendTexts.length = extendTexts.length;
      this.#restartExtendTexts();
    }
  }

  getLayoutOptions(): LayoutOptions {
    return this.#layoutOptions;
  }

  setLayoutOptions(options: DeepPartial<LayoutOptions>): void {
    merge(this.#layoutOptions, options);
  }

  getLocale(): string {
    return this.#locale;
  }

  setLocale(locale: string): void {
    this.#locale = locale;
  }

  getTimezone(): string {
    return this.#clock.timezone;
  }

  /** An unknown zone leaves the present one. */
  setTimezone(timezone: string): void {
    if (timezone === this.#clock.timezone) return;
    try {
      this.#clock = new ZoneClock(timezone);
    } catch (error) {
      if (!(error instanceof RangeError)) throw error;
    }
  }

  getDateTimeFormat(): ZoneClock {
    return this.#clock;
  }

  getFormatter(): Formatter {
    return this.#formatter;
  }

  setFormatter(formatter: Partial<Formatter>): void {
    merge(this.#formatter, formatter);
  }

  getInnerFormatter(): ReturnType<ChartStore['getInnerFormatter']> {
    return this.#innerFormatter;
  }

  getThousandsSeparator(): ReturnType<ChartStore['getThousandsSeparator']> {
    return this.#thousands;
  }

  setThousandsSeparator({ sign }: { sign: string }): void {
    this.#thousands.sign = sign;
  }

  getDecimalFold(): ReturnType<ChartStore['getDecimalFold']> {
    return this.#fold;
  }

  setDecimalFold({ threshold }: { threshold: number }): void {
    this.#fold.threshold = threshold;
  }

  getZoomAnchor(): ZoomAnchor {
    return this.#zoomAnchor;
  }

  setZoomAnchor(anchor: ZoomAnchorType | Partial<ZoomAnchor>): void {
    merge(this.#zoomAnchor, typeof anchor === 'string' ? { main: anchor, xAxis: anchor } : anchor);
  }

  getHotKey(): HotkeySettings {
    return this.#hotkey;
  }

  setHotkey({ enabled, exclude }: Partial<HotkeySettings>): void {
    if (enabled !== undefined) this.#hotkey.enabled = enabled;
    if (exclude) this.#hotkey.exclude = [...exclude];
  }

  /** Texts that change by themselves, such as a countdown, are drawn anew in their own rhythm. */
  #restartExtendTexts(): void {
    this.stopExtendTexts();
    const texts = this.#styles.candle.priceMark.last.extendTexts;
    const intervals = new Set(
      texts.filter(({ show }) => show).map(({ updateInterval = 0 }) => updateInterval),
    );
    for (const interval of intervals) {
      if (interval <= 0) continue;
      const draw = () => this.#chart.updatePane(UpdateLevel.Main, PaneIdConstants.CANDLE);
      this.#extendTextTimers.push(setInterval(draw, interval));
    }
  }

  protected stopExtendTexts(): void {
    for (const timer of this.#extendTextTimers.splice(0)) clearInterval(timer);
  }
}
