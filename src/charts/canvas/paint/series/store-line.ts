import { walkLinePath } from '@/charts/surface/curves';
import type { BarReader, ColorSource, Point, SeriesDrawContext } from '../../contract';
import { resolveSeriesColor } from '../colors';
import { forEachPixelColumn } from './pixel-columns';
import { storeIndexRange } from './visible-bars';

/** Neighbouring points of a line; a missing value ends a run. */
type PointRun = Point[];

/** The value of a bar; NaN or nothing where the line has a gap. */
type ValueAt = (index: number) => number | undefined;

/** The line's points in view. Where bars share a pixel, its highest and lowest suffice. */
export function collectStorePointRuns(
  scope: SeriesDrawContext,
  store: BarReader,
  valueAt: ValueAt,
  rangeLimit = Number.POSITIVE_INFINITY,
): PointRun[] {
  const { timeScale, priceScale, pixels } = scope;
  const range = storeIndexRange(store, scope.indexRange, timeScale);
  if (!range || rangeLimit < range.from) return [];
  const to = Math.min(range.to, rangeLimit);
  const runs: PointRun[] = [];
  let run: PointRun | undefined;
  const add = (x: number, value: number) => {
    if (!run) {
      run = [];
      runs.push(run);
    }
    run.push({ x, y: priceScale.priceToCoordinate(value) });
  };

  if (timeScale.barSpacing * pixels.ratio < 0.5) {
    let before = Number.NaN;
    forEachPixelColumn(
      scope,
      pixels,
      store,
      (column, first, last) => {
        let lowest = Number.POSITIVE_INFINITY;
        let highest = Number.NEGATIVE_INFINITY;
        for (let index = first; index <= last; index++) {
          const value = valueAt(index);
          // NaN is neither below nor above.
          if (value === undefined) continue;
          if (value < lowest) lowest = value;
          if (value > highest) highest = value;
        }
        if (lowest > highest) {
          run = undefined;
          return;
        }
        const x = (column - pixels.left) / pixels.ratio;
        const isRising = !(before > (lowest + highest) / 2);
        before = isRising ? highest : lowest;
        add(x, isRising ? lowest : highest);
        if (lowest < highest) add(x, before);
      },
      to,
    );
    return runs;
  }

  for (let index = range.from; index <= to; index++) {
    const value = valueAt(index);
    if (value === undefined || !Number.isFinite(value)) {
      run = undefined;
      continue;
    }
    const x = timeScale.timeToCoordinate(store.timeAt(index));
    if (x !== undefined) add(x, value);
  }
  return runs;
}

type LineStroke = {
  color: ColorSource | CanvasGradient;
  lineWidth: number;
  /** 0 is straight. */
  smoothFactor?: number;
  lineDash?: readonly number[];
};

/** More than one point to a pixel. */
function isCrowded(runs: readonly PointRun[], ratio: number): boolean {
  const points = runs.reduce((sum, run) => sum + run.length, 0);
  return points > (runs.at(-1)!.at(-1)!.x - runs[0]![0]!.x) * ratio + 2;
}

export function strokeRuns(
  { context, pixels: { ratio } }: Pick<SeriesDrawContext, 'context' | 'pixels'>,
  runs: readonly PointRun[],
  { color, lineWidth, smoothFactor = 0, lineDash = [] }: LineStroke,
): void {
  if (runs.length === 0) return;
  context.strokeStyle =
    color instanceof Object && typeof color !== 'function' ? color : resolveSeriesColor(color);
  const isDense = isCrowded(runs, ratio);
  // A line that goes up and down in every pixel needs no width; the finest pen is many times faster there.
  context.lineWidth = isDense ? Math.min(lineWidth, 1 / ratio) : lineWidth;
  context.lineJoin = isDense ? 'bevel' : 'round';
  if (lineDash.length > 0) context.setLineDash([...lineDash]);
  context.beginPath();
  for (const run of runs) walkLinePath(context, run, isDense ? 0 : smoothFactor);
  context.stroke();
  if (lineDash.length > 0) context.setLineDash([]);
}

/** The line through a series' values, also those of a study over its bars. */
export function strokeStoreLine(
  scope: SeriesDrawContext,
  store: BarReader,
  valueAt: ValueAt,
  stroke: LineStroke,
  rangeLimit?: number,
): void {
  strokeRuns(scope, collectStorePointRuns(scope, store, valueAt, rangeLimit), stroke);
}

/** Fills each run down, or up, to a level. */
export function fillRuns(
  context: CanvasRenderingContext2D,
  runs: readonly PointRun[],
  fill: string | CanvasGradient,
  level: number,
  smoothFactor: number,
): void {
  context.fillStyle = fill;
  for (const run of runs) {
    context.beginPath();
    context.moveTo(run[0]!.x, level);
    walkLinePath(context, run, smoothFactor, false);
    context.lineTo(run.at(-1)!.x, level);
    context.closePath();
    context.fill();
  }
}

/** What the option `smooth` means: true rounds a line half. */
export const resolveSmooth = (smooth: boolean | number | undefined): number =>
  smooth === true ? 0.5 : Math.max(0, Number(smooth) || 0);
