/*
 * Turns the bar under the pointer into coloured pairs of title and value, and the symbol with its
 * period into a title line. The bar's fields are first formatted into one map of texts, from which
 * each item of the template is then filled. Colours are settled on the template's raw text,
 * because the `{change}` mark is gone once it has been filled.
 */
import { groupedText } from '../../axis/axis-text';
import type { Bar, Neighbours } from '../../bar';
import { SymbolDefaultPrecisionConstants } from '../../constants';
import type { ChartStore } from '../../contract';
import { PeriodTypeCrosshairTooltipFormat } from '../../time/formats';
import { i18n } from '../../utils/i18n';
import { formatPrecision } from '../../utils/number-text';
import { formatTemplateString } from '../../utils/template-text';
import { coloredText, type Legend } from './tooltip-data';

/** A bar's fields as templates name them, ready to read. */
function placeholders(store: ChartStore, bar: Bar, previousClose: number): Record<string, unknown> {
  const { PRICE, VOLUME } = SymbolDefaultPrecisionConstants;
  const { pricePrecision = PRICE, volumePrecision = VOLUME } = store.getSymbol() ?? {};
  const { defaultValue } = store.getStyles().candle.tooltip.legend;
  const formatter = store.getInnerFormatter();
  const price = (value: number) => groupedText(store, formatPrecision(value, pricePrecision));
  // A close of 51 after 50 gives 2, for 2%. After a close of 0 the division has no usable result,
  // and the default text is shown below.
  const change = ((bar.close - previousClose) / previousClose) * 100;
  // The bar's own fields come first, so that the formatted texts replace the raw numbers while
  // extra fields stay available to templates.
  return {
    ...bar,
    time: formatter.formatDate(
      bar.timestamp,
      PeriodTypeCrosshairTooltipFormat[store.getPeriod()?.type ?? 'day'],
      'tooltip',
    ),
    open: price(bar.open),
    high: price(bar.high),
    low: price(bar.low),
    close: price(bar.close),
    volume:
      bar.volume === undefined
        ? defaultValue
        : groupedText(store, formatter.formatBigNumber(formatPrecision(bar.volume, volumePrecision))),
    turnover: bar.turnover === undefined ? defaultValue : price(bar.turnover),
    change:
      previousClose === 0
        ? defaultValue
        : `${store.getThousandsSeparator().format(formatPrecision(change))}%`,
  };
}

/** What the template says about the bar under the pointer. */
export function getCandleTooltipLegends(store: ChartStore): Legend[] {
  const { dataIndex = 0 } = store.getCrosshair();
  const bars = store.getDataList();
  const current = bars[dataIndex];
  if (!current) return [];
  const { candle } = store.getStyles();
  const { legend } = candle.tooltip;
  const data: Neighbours<Bar> = { prev: bars[dataIndex - 1], current, next: bars[dataIndex + 1] };
  // The first bar has no predecessor and is compared with its own close, which makes it unchanged.
  const previousClose = data.prev?.close ?? current.close;
  const values = placeholders(store, current, previousClose);
  const change = Math.sign(current.close - previousClose);
  const { upColor, downColor, noChangeColor } = candle.priceMark.last;
  const template = typeof legend.template === 'function' ? legend.template(data, candle) : legend.template;
  return template.map((item) => {
    const title = coloredText(item.title, legend.color);
    const value = coloredText(item.value ?? legend.defaultValue, legend.color);
    // The direction's colour wins even over one that the template gave. `value` is a new object,
    // so the styles keep theirs.
    if (value.text.includes('{change}')) {
      value.color = change > 0 ? upColor : change < 0 ? downColor : noChangeColor;
    }
    return {
      title: { ...title, text: i18n(title.text, store.getLocale()) },
      value: { ...value, text: formatTemplateString(value.text, values) },
    };
  });
}

/** The chart's symbol and period, as the title's template writes them. */
export function candleTitle(store: ChartStore): string {
  const period = store.getPeriod();
  return formatTemplateString(store.getStyles().candle.tooltip.title.template, {
    ...store.getSymbol(),
    period: period ? `${period.span}${i18n(period.type, store.getLocale())}` : '',
  });
}
