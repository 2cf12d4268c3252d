/*
 * Works out what an indicator's tooltip says, as texts and colours, without drawing anything. An
 * indicator can bring its own data source; what that leaves out is filled from the styles and from
 * the indicator's results at the bar under the pointer. The title switches and the indicator's
 * visibility have the last word on names, parameters and legends, even on those from its own
 * source.
 */
import { groupedText } from '../../axis/axis-text';
import type { Chart, Indicator, IndicatorTooltipSource, Widget } from '../../contract';
import { eachFigures } from '../../indicators/indicator-figures';
import type { FeatureStyle, TooltipLegendPart } from '../../styles/style-types';
import { formatPrecision } from '../../utils/number-text';

type ColoredText = { text: string; color: string };
export type Legend = { title: ColoredText; value: ColoredText };
type TooltipData = {
  name: string;
  calcParamsText: string;
  legends: Legend[];
  features: FeatureStyle[];
};

/**
 * An object is copied so that callers can change the colour without touching the template it came
 * from. A missing part becomes an empty text.
 */
export const coloredText = (part: TooltipLegendPart | undefined, color: string): ColoredText =>
  typeof part === 'object' && part !== null ? { ...part } : { text: String(part ?? ''), color };

function valueText(chart: Chart, indicator: Indicator, value: unknown): string {
  const store = chart.getChartStore();
  // Only a missing value gets the default text; 0 is formatted like any other number.
  if (value === undefined || value === null) return store.getStyles().indicator.tooltip.legend.defaultValue;
  if (typeof value !== 'number') return String(value);
  const text = formatPrecision(value, indicator.precision);
  return groupedText(
    store,
    indicator.shouldFormatBigNumber ? store.getInnerFormatter().formatBigNumber(text) : text,
  );
}

function legendsAt(chart: Chart, indicator: Indicator): Legend[] {
  const store = chart.getChartStore();
  const { dataIndex = 0 } = store.getCrosshair();
  // A bar without results still lists every titled figure, each with the default text.
  const row = indicator.result[dataIndex] ?? {};
  const legends: Legend[] = [];
  eachFigures(indicator, dataIndex, store.getBarSpace(), store.getStyles().indicator, (figure, styles) => {
    if (typeof figure.title !== 'string') return;
    const color = styles.color ?? '';
    const text = valueText(chart, indicator, row[figure.key]);
    legends.push({ title: { text: figure.title, color }, value: { text, color } });
  });
  return legends;
}

function ownSource(widget: Widget, indicator: Indicator): IndicatorTooltipSource {
  const pane = widget.getPane();
  const chart = pane.getChart();
  const yAxis = pane.getYAxisComponentById(indicator.yAxisId);
  // With an empty answer every part falls back to the styles and the computed values.
  if (!indicator.createTooltipDataSource || !yAxis) return {};
  return indicator.createTooltipDataSource({
    chart,
    indicator,
    crosshair: chart.getChartStore().getCrosshair(),
    bounding: widget.getBounding(),
    xAxis: chart.getXAxis(),
    yAxis,
  });
}

/** Name, parameters and values of an indicator at the bar under the pointer, or what it says in their place. */
export function getIndicatorTooltipData(widget: Widget, indicator: Indicator): TooltipData {
  const chart = widget.getPane().getChart();
  const store = chart.getChartStore();
  const { title, legend, features } = store.getStyles().indicator.tooltip;
  const own = ownSource(widget, indicator);
  const params = indicator.calcParams;
  const given = (text: unknown, otherwise: string) => (typeof text === 'string' ? text : otherwise);
  const ownLegends = own.legends?.map((item): Legend => {
    const value = coloredText(item.value, legend.color);
    // `Number` turns blank text into 0, hence the test for it. A text such as "1234.5" gets its
    // thousands grouped, while "n/a" stays as it is.
    const isNumber = value.text.trim() !== '' && Number.isFinite(Number(value.text));
    return {
      title: coloredText(item.title, legend.color),
      value: isNumber ? { ...value, text: groupedText(store, value.text) } : value,
    };
  });
  // Parameters 5 and 10 are written as "(5,10)"; without any, the brackets are left out too.
  return {
    name: title.show && title.showName ? given(own.name, indicator.shortName) : '',
    calcParamsText:
      title.show && title.showParams
        ? given(own.calcParamsText, params.length > 0 ? `(${params.join(',')})` : '')
        : '',
    legends: indicator.visible ? (ownLegends ?? legendsAt(chart, indicator)) : [],
    features: own.features ?? features,
  };
}
