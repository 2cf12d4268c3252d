import { createChartPriceScale } from '../scales/chart-scales';
import { checkLineOptions, readScalePlace } from '../scene/series-options';
import { type PlotStyles, resolvePlotStyles, type StudyColors } from '../studies/plot-styles';
import type { CanvasStudyHost } from '../studies/study-host';
import type { CanvasChartState } from './chart-state';

type KnownScale = { paneId: string; mode: CanvasChartState['priceScales'][number]['mode'] };

/** What of the present chart stays whatever is restored. */
export interface ReferenceSource {
  basePaneIds: readonly string[];
  baseScales: ReadonlyMap<string, KnownScale>;
  studyHost: Pick<CanvasStudyHost, 'definition'>;
  studyColors(): StudyColors;
}

const refuse = (message: string): never => {
  throw new RangeError(`Canvas state ${message}`);
};

/** Adds an id that must not be there yet. */
function claim(known: Set<string>, id: string, message: string): void {
  if (known.has(id)) throw new RangeError(`${message}: ${id}`);
  known.add(id);
}

const isIn = (scale: KnownScale | undefined, paneId: string | undefined) =>
  paneId === undefined || scale?.paneId === paneId;

function listScales({ panes, priceScales }: CanvasChartState, source: ReferenceSource) {
  const paneIds = new Set(source.basePaneIds);
  for (const { id } of panes) claim(paneIds, id, 'Duplicate or reserved Canvas state pane');
  const scales = new Map(source.baseScales);
  for (const { id, priceScalePosition = 'right' } of panes) {
    scales.set(`${id}-${priceScalePosition}`, { paneId: id, mode: 'linear' });
  }
  for (const { id, paneId, mode } of priceScales) {
    if (!paneIds.has(paneId)) throw new RangeError(`Unknown Canvas state scale pane: ${paneId}`);
    if (scales.has(id)) throw new RangeError(`Duplicate or reserved Canvas state price scale: ${id}`);
    scales.set(id, { paneId, mode });
  }
  return { paneIds, scales };
}

function checkSeries(
  { series }: CanvasChartState,
  paneIds: ReadonlySet<string>,
  scales: ReadonlyMap<string, KnownScale>,
): void {
  const ids = new Set<string>();
  for (const { options } of series) {
    const { id, paneId } = options;
    claim(ids, id, 'Duplicate Canvas state series');
    if (paneId !== undefined && !paneIds.has(paneId)) {
      throw new RangeError(`Unknown Canvas state series pane: ${paneId}`);
    }
    const place = readScalePlace(options);
    checkLineOptions(options);
    if (place.kind !== 'bound') continue;
    const scale = scales.get(place.scaleId);
    if (!scale) throw new RangeError(`Unknown Canvas state series price scale: ${place.scaleId}`);
    if (!isIn(scale, paneId)) refuse(`Series price scale does not belong to pane: ${id}`);
  }
}

function checkStudies({ studies }: CanvasChartState, { studyHost, studyColors }: ReferenceSource): void {
  const ids = new Set<string>();
  for (const { options } of studies) {
    const { id, definitionId, definitionVersion, plotStyles = {} } = options;
    claim(ids, id, 'Duplicate Canvas state study');
    const definition = studyHost.definition(definitionId, definitionVersion);
    if (!definition) {
      throw new RangeError(`Unknown Canvas state study definition: ${definitionId}@${definitionVersion}`);
    }
    const plots = Object.entries(plotStyles);
    const unknown = plots.find(([plotId]) => definition.plots.every((plot) => plot.id !== plotId));
    if (unknown) throw new RangeError(`Unknown Canvas state study plot: ${unknown[0]}`);
    if (plots.length > 0 && plots.every(([, { visible }]) => visible === false)) {
      refuse(`study must have at least one visible plot: ${id}`);
    }
    resolvePlotStyles(definition, plotStyles as PlotStyles, studyColors);
  }
}

/** Throws when the state names what would not be there after it has been restored. */
export function validateCanvasStateReferences(source: ReferenceSource, state: CanvasChartState): void {
  const { paneIds, scales } = listScales(state, source);
  for (const { id, paneId, priceScaleId } of state.drawings) {
    const scale = scales.get(priceScaleId);
    if (!paneIds.has(paneId)) throw new RangeError(`Unknown Canvas state drawing pane: ${paneId}`);
    if (!scale) throw new RangeError(`Unknown Canvas state drawing price scale: ${priceScaleId}`);
    if (!isIn(scale, paneId)) refuse(`drawing price scale does not belong to pane: ${id}`);
  }
  checkSeries(state, paneIds, scales);
  checkStudies(state, source);
  const ranged = new Set<string>();
  for (const { id, range } of state.priceRanges) {
    const scale = scales.get(id);
    if (!scale) throw new RangeError(`Unknown Canvas state price range scale: ${id}`);
    claim(ranged, id, 'Duplicate Canvas state price range');
    createChartPriceScale(100, scale.mode, { visibleRange: range });
  }
}
