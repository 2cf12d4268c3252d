import type { ShapeName } from '../contract';
import { DRAWING_TYPES, type Drawing } from '../drawings/drawing';
import { BUILTIN_ICONS } from '../marks/builtin-icons';
import {
  type Field,
  finite,
  flag,
  id,
  list,
  mapOf,
  notNegative,
  oneOf,
  optional,
  positive,
  record,
  smoothing,
  text,
  timestamp,
  whole,
} from './fields';
import { cloneJsonRecord, cloneJsonValue, type JsonValue } from './json-value';

const POSITIONS = ['left', 'right', 'overlay'] as const;
const json: Field<JsonValue> = cloneJsonValue;

const pane = record({ id, heightWeight: positive, priceScalePosition: optional(oneOf(POSITIONS)) });

const priceScale = record({
  id,
  paneId: id,
  mode: oneOf(['linear', 'logarithmic', 'percentage', 'indexed-to-100']),
  position: oneOf(POSITIONS),
  scaleMargins: optional(record({ top: finite, bottom: finite })),
});

const priceRange = record({ id, autoScale: flag, range: record({ min: finite, max: finite }) });

const series = record({
  type: oneOf(['line', 'baseline', 'candlestick', 'histogram']),
  options: record({
    id,
    name: optional(text),
    pane: optional(oneOf(['overlay', 'new'])),
    paneId: optional(id),
    scale: optional(text),
    priceScalePosition: optional(oneOf(['left', 'right'])),
    valueSource: optional(oneOf(['volume', 'close'])),
    autoscale: optional(flag),
    zOrder: optional(finite),
    color: optional(text),
    lineWidth: optional(positive),
    lineDash: optional(list(positive)),
    smooth: optional(smoothing),
    upColor: optional(text),
    downColor: optional(text),
  }),
});

const plotStyle = record({
  color: optional(text),
  upColor: optional(text),
  downColor: optional(text),
  lineWidth: optional(positive),
  smooth: optional(smoothing),
  visible: optional(flag),
  shape: optional(oneOf(Object.keys(BUILTIN_ICONS) as ShapeName[])),
  fillOpacity: optional(finite),
});

const study = record({
  options: record({
    plotStyles: optional(mapOf(plotStyle)),
    definitionVersion: whole,
    id,
    definitionId: id,
    parameters: cloneJsonRecord,
    pane: oneOf(['overlay', 'separate']),
  }),
});

const drawing = record({
  type: oneOf(DRAWING_TYPES),
  points: list(record({ time: timestamp, price: finite })),
  zOrder: finite,
  paneId: id,
  priceScaleId: id,
  style: optional(
    record({
      color: optional(text),
      lineWidth: optional(positive),
      lineDash: optional(list(notNegative)),
      fillColor: optional(text),
      font: optional(text),
      textAlign: optional(oneOf(['left', 'center', 'right'])),
      backgroundColor: optional(text),
    }),
  ),
  id,
  text: optional(text),
});

const stateFields = record({
  version: finite as Field<3>,
  panes: list(pane),
  priceScales: list(priceScale),
  priceRanges: list(priceRange),
  series: list(series),
  studies: list(study),
  drawings: list(drawing),
  timeScale: record({
    barSpacing: positive,
    atRealtime: flag,
    anchorTime: optional(timestamp),
    anchorCoordinate: optional(finite),
  }),
  extensions: list(record({ version: whole, namespace: id, data: json })),
});

/** What users have made of a chart, without its bars: plain data, for the caller to keep. */
export type CanvasChartState = ReturnType<typeof stateFields>;

const refuse = (message: string): never => {
  throw new RangeError(message);
};

/** Rules between several members. */
function checkRelations({ priceScales, series: all, timeScale, extensions }: CanvasChartState): void {
  priceScales.forEach(({ scaleMargins: { top, bottom } = { top: 0, bottom: 0 } }, at) => {
    if (top < 0 || bottom < 0 || top + bottom >= 1) {
      refuse(`Canvas state priceScales[${at}].scaleMargins top and bottom must be non-negative with sum < 1`);
    }
  });
  all.forEach(({ type, options: { pane, paneId, scale, priceScalePosition, valueSource } }, at) => {
    const refuseSeries = (message: string) => refuse(`Canvas state series[${at}] ${message}`);
    if (pane && paneId) refuseSeries('pane and paneId are mutually exclusive');
    if (priceScalePosition && scale) refuseSeries('priceScalePosition cannot combine with scale');
    if (priceScalePosition && pane !== 'new') refuseSeries('priceScalePosition requires pane: "new"');
    if (type === 'histogram' && !valueSource) {
      refuse('Canvas state histogram requires valueSource: "volume" | "close"');
    }
  });
  if ((timeScale.anchorTime === undefined) !== (timeScale.anchorCoordinate === undefined)) {
    refuse('Canvas state timeScale anchorTime and anchorCoordinate must appear together');
  }
  const namespaces = new Set<string>();
  for (const { namespace } of extensions) {
    if (namespaces.has(namespace)) refuse(`Duplicate Canvas state extension namespace: ${namespace}`);
    namespaces.add(namespace);
  }
}

/** A checked copy. `validateDrawings` throws to refuse them. */
export function normalizeCanvasChartState(
  value: unknown,
  validateDrawings: (drawings: readonly Drawing[]) => void,
): CanvasChartState {
  const copy = cloneJsonRecord(value, 'root');
  if (copy.version !== 3) refuse(`Unsupported Canvas state version: ${copy.version}`);
  const state = stateFields(copy, '');
  checkRelations(state);
  validateDrawings(state.drawings);
  return state;
}
