/*
 * Turns the rows of months into a small image with contour lines and lays both over a canvas.
 * paintField samples each row along a fixed grid of columns, blends neighbouring rows into the
 * lines between them, and keeps the plain values for traceContours. The result does not depend on
 * the canvas size; drawField does the stretching, so it can run again without new sampling.
 */
import { fromHex } from '@/ui/rgb';
import { type DayRange, type FieldRow, type FieldSample, sampleRow, smooth } from './field-model';

const COLUMNS = 480;
/** Between the middles of two products. */
const STEPS = 12;
/**
 * Colours are worked out once per shade and looked up per cell, which spares a blend for each cell
 * of the image.
 */
const SHADES = 512;
/**
 * Parts of the cap, not values: with a cap of 50 the first contour lies at 3.
 */
const LEVELS = [0.06, 0.12, 0.2, 0.32, 0.48, 0.7, 0.92];
/** Fainter places have no contour. */
const CONTOUR_OPACITY = 0.6;
const CONTOUR_WIDTH = 0.65;

/**
 * Ascending from exactly 0 to exactly 1, as sampleRow walks its months forwards and does not go
 * back.
 */
const PLACES = Array.from({ length: COLUMNS }, (_, column) => column / (COLUMNS - 1));

/** The blend of the colours at a value between 0 and the cap. */
export function colorAt(value: number, cap: number, colors: readonly string[]): [number, number, number] {
  // With four colours, half the cap gives place 1.5: an even blend of the second and the third.
  const place = Math.min(1, Math.max(0, value / cap)) * (colors.length - 1);
  // At the cap the place is the last index; holding back by one keeps a colour above it, which
  // then gets the full weight.
  const at = Math.min(colors.length - 2, Math.floor(place));
  const [low, high] = [fromHex(colors[at]!), fromHex(colors[at + 1]!)];
  return [0, 1, 2].map((channel) =>
    Math.round(low[channel]! * (1 - (place - at)) + high[channel]! * (place - at)),
  ) as [number, number, number];
}

interface Field {
  readonly rows: readonly FieldRow[];
  readonly range: DayRange;
  readonly cap: number;
  readonly colors: readonly string[];
}

/** Two products blend into each other; where one of them has nothing, the other ends half-way. */
function between(
  upper: FieldSample | undefined,
  lower: FieldSample | undefined,
  share: number,
): FieldSample | undefined {
  if (upper && lower) {
    const blend = smooth(share);
    return {
      value: upper.value * (1 - blend) + lower.value * blend,
      opacity: upper.opacity * (1 - blend) + lower.opacity * blend,
    };
  }
  // With only the upper product, the opacity is 0.5 at a share of 0.25 and reaches 0 at 0.5, so
  // the missing product's half stays empty.
  const nearer = share < 0.5 ? upper : lower;
  return nearer && { value: nearer.value, opacity: Math.abs(1 - 2 * share) * nearer.opacity };
}

export interface PaintedField {
  readonly image: ImageData;
  /** In cells of the image. */
  readonly contours: Path2D;
}

/**
 * Needs at least one row, as the cells read the samples of row 0; FieldSurface returns earlier
 * when there is none.
 */
export function paintField({ rows, range, cap, colors }: Field): PaintedField {
  const palette = Array.from({ length: SHADES }, (_, shade) => colorAt(shade / (SHADES - 1), 1, colors));
  const samples = rows.map(({ points }) => sampleRow(points, PLACES, range));
  // Three products give 25 lines with their middles at 0, 12 and 24. A single one gets two equal
  // lines, since the divisions by height - 1 need more than one.
  const height = Math.max(2, (rows.length - 1) * STEPS + 1);
  const image = new ImageData(COLUMNS, height);
  // NaN marks a cell without a contour value. Zero would not do, as it is a real value.
  const values = new Float32Array(COLUMNS * height).fill(Number.NaN);

  for (let y = 0; y < height; y++) {
    const place = (y / (height - 1)) * (rows.length - 1);
    const upper = Math.floor(place);
    const lower = Math.min(rows.length - 1, upper + 1);
    for (let x = 0; x < COLUMNS; x++) {
      const sample = between(samples[upper]![x], samples[lower]![x], place - upper);
      if (!sample) continue;
      const cell = y * COLUMNS + x;
      const shade = Math.round((sample.value / cap) * (SHADES - 1));
      // Values above the cap share the last shade. The palette fills red, green and blue, and the
      // next line sets the alpha; skipped cells stay transparent.
      image.data.set(palette[Math.min(SHADES - 1, Math.max(0, shade))]!, 4 * cell);
      image.data[4 * cell + 3] = Math.round(sample.opacity * 255);
      if (sample.opacity > CONTOUR_OPACITY) values[cell] = sample.value;
    }
  }
  return { image, contours: traceContours(values, height, cap) };
}

function traceContours(values: Float32Array, height: number, cap: number): Path2D {
  const path = new Path2D();
  for (let y = 0; y < height - 1; y++) {
    for (let x = 0; x < COLUMNS - 1; x++) {
      const cell = y * COLUMNS + x;
      const a = values[cell]!;
      const b = values[cell + 1]!;
      const c = values[cell + COLUMNS + 1]!;
      const d = values[cell + COLUMNS]!;
      const low = Math.min(a, b, c, d);
      const high = Math.max(a, b, c, d);
      // Math.min gives NaN as soon as one corner is NaN, so contours stop before faint or empty
      // places. A flat cell has nothing to cross.
      if (Number.isNaN(low) || low === high) continue;
      for (const part of LEVELS) {
        const level = part * cap;
        // The bounds match the test in traceCell, where a corner equal to the level counts as not
        // below it. A level equal to the highest corner is therefore traced, one equal to the
        // lowest is not.
        if (level <= low || level > high) continue;
        traceCell(path, x, y, [a, b, c, d], level);
      }
    }
  }
  return path;
}

/**
 * In the order of the values a, b, c, d: clockwise from the top left, with y pointing down.
 */
const CORNERS = [
  [0, 0],
  [1, 0],
  [1, 1],
  [0, 1],
] as const;

/** Joins the places where a cell's edges pass the level: top, right, bottom, left. */
function traceCell(path: Path2D, x: number, y: number, corners: readonly number[], level: number): void {
  // Going round a cell, the level is crossed an even number of times, so each line that is begun
  // is also ended. Four crossings make two separate lines.
  let isOpen = false;
  for (let edge = 0; edge < 4; edge++) {
    const end = (edge + 1) % 4;
    const [from, to] = [corners[edge]!, corners[end]!];
    if (from < level === to < level) continue;
    // The ends lie on different sides of the level, so the divisor is not 0. From 1 to 3, level 2
    // gives 0.5.
    const share = (level - from) / (to - from);
    const px = x + CORNERS[edge]![0] + share * (CORNERS[end]![0] - CORNERS[edge]![0]);
    const py = y + CORNERS[edge]![1] + share * (CORNERS[end]![1] - CORNERS[edge]![1]);
    if (isOpen) path.lineTo(px, py);
    else path.moveTo(px, py);
    isOpen = !isOpen;
  }
}

interface Place {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

/** Lays the painted field over a part of the canvas. */
export function drawField(
  context: CanvasRenderingContext2D,
  { image, contours }: PaintedField,
  { left, top, width, height }: Place,
  lineColor: string,
): void {
  // putImageData ignores the context's transform and does not scale, so the image goes through a
  // sheet that drawImage can stretch smoothly.
  const sheet = new OffscreenCanvas(image.width, image.height);
  sheet.getContext('2d')!.putImageData(image, 0, 0);
  context.imageSmoothingEnabled = true;
  context.imageSmoothingQuality = 'high';
  context.drawImage(sheet, left, top, width, height);

  // Contour points count from the first cell to the last, 0 to 479 across, hence one less than the
  // number of cells.
  const [scaleX, scaleY] = [width / (image.width - 1), height / (image.height - 1)];
  context.save();
  context.translate(left, top);
  context.scale(scaleX, scaleY);
  // The scale also stretches the stroke. Dividing by the larger factor keeps the line from growing
  // thick where cells are drawn large.
  context.lineWidth = CONTOUR_WIDTH / Math.max(width / COLUMNS, scaleY);
  context.strokeStyle = lineColor;
  context.globalAlpha = 0.15;
  context.stroke(contours);
  context.restore();
}
