import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import { MAIN_SCALE_ID } from '@/charts/canvas/chart-core';
import type { OverlayScope, Primitive } from '@/charts/canvas/contract';
import { colorWithAlphaHex } from '@/ui/colors';
import type { GexPalette } from '../records/gex-palette';
import {
  drawWallLabelParts,
  flipLabelParts,
  keyLevelColors,
  type LabelPart,
  wallLabelParts,
  widthOfParts,
} from '../records/level-text';
import { EMPTY_STRUCTURE, type GexChartOverlay } from '../structure/live-structure';

const WALL_BAND_HALF_H = 6;
const WALL_BAND_ALPHA = 0.1;
const WALL_LABEL_X = 8;
const WALL_LABEL_FONT = 10.5;
const LABEL_HEIGHT = 13;
/** Between a level's line and its name. */
const LABEL_GAP = 2;
/** The readout of the bar under the crosshair stands there, from the left. */
const READOUT_HEIGHT = 26;

/** Where a name stands at its line; in the middle of the chart it stands above it, too. */
type LabelSide = 'above' | 'below' | 'middle';

interface LabelBox {
  left: number;
  right: number;
  top: number;
}

/** The upper edge of a name: on its own side of the line, else on the other one, and never over another name. */
export function placeLevelLabel(
  { left, right }: Omit<LabelBox, 'top'>,
  line: number,
  side: LabelSide,
  room: { top: number; bottom: number },
  taken: readonly LabelBox[],
): number {
  const above = (row: number) => line - LABEL_GAP - (row + 1) * LABEL_HEIGHT;
  const below = (row: number) => line + LABEL_GAP + row * LABEL_HEIGHT;
  const places = [0, 1, 2].flatMap((row) =>
    side === 'below' ? [below(row), above(row)] : [above(row), below(row)],
  );
  const isFree = (top: number) =>
    top >= room.top &&
    top + LABEL_HEIGHT <= room.bottom &&
    taken.every((box) => box.right <= left || box.left >= right || Math.abs(box.top - top) >= LABEL_HEIGHT);
  return places.find(isFree) ?? places[0]!;
}

/** Bands at the walls, the line at a located event, and the levels' names: everything but their lines. */
export class GexOverlay {
  readonly primitive: Primitive = {
    id: 'gex/gex-overlay',
    attached: ({ requestUpdate }) => {
      this.#requestUpdate = requestUpdate;
    },
    detached: () => {
      this.#requestUpdate = undefined;
    },
    layers: () => [
      { id: 'gex-layers', layer: 'underlay', zOrder: 0, draw: (scope) => this.#drawBands(scope) },
      // Above all lines, those at single prices included.
      { id: 'gex-wall-labels', layer: 'interaction', draw: (scope) => this.#drawLabels(scope) },
    ],
  };
  #requestUpdate: ((layer: 'series' | 'interaction') => void) | undefined;
  #levels: GexChartOverlay = EMPTY_STRUCTURE;
  #locateTime: number | null = null;
  #palette: GexPalette | undefined;

  setModel(levels: GexChartOverlay, locateTime: number | null, palette: GexPalette): void {
    this.#levels = levels;
    this.#locateTime = locateTime;
    this.#palette = palette;
    this.#requestUpdate?.('series');
    this.#requestUpdate?.('interaction');
  }

  #drawBands({ context, width, mainPaneTop: top, mainPaneHeight, ...scope }: OverlayScope): void {
    const bottom = top + mainPaneHeight;
    const { callWall, putWall } = this.#levels;
    if (!this.#palette) return;
    const { call, put, flip } = this.#palette;
    for (const [price, color] of [[callWall, call] as const, [putWall, put] as const]) {
      const y = price === null ? undefined : scope.priceToCoordinate(price);
      if (y === undefined) continue;
      const from = Math.max(top, y - WALL_BAND_HALF_H);
      const height = Math.min(bottom, y + WALL_BAND_HALF_H) - from;
      context.fillStyle = colorWithAlphaHex(color, WALL_BAND_ALPHA);
      if (height > 0) context.fillRect(0, from, width, height);
    }
    const x = this.#locateTime === null ? undefined : scope.timeToCoordinate(this.#locateTime);
    if (x === undefined) return;
    context.save();
    context.strokeStyle = colorWithAlphaHex(flip, 0.8);
    context.lineWidth = 1.2;
    context.setLineDash([3, 3]);
    context.beginPath();
    context.moveTo(x, top);
    context.lineTo(x, bottom);
    context.stroke();
    context.restore();
  }

  /** Each on the chart's ground, so that no line runs through it. */
  #drawLabels({ context, width, mainPaneTop, mainPaneHeight, theme, ...scope }: OverlayScope): void {
    const { callWall, putWall, gammaFlip, strikes } = this.#levels;
    const palette = this.#palette;
    if (!palette) return;
    const neutral = theme.axis.timeText;
    const [top, bottom] = [mainPaneTop, mainPaneTop + mainPaneHeight];
    const taken: LabelBox[] = [];
    const draw = (price: number | null, partsOf: (price: number) => LabelPart[], side: LabelSide) => {
      const y = price === null ? undefined : scope.priceToCoordinate(price);
      if (price === null || y === undefined || y < top || y > bottom) return;
      const parts = partsOf(price);
      const size = widthOfParts(context, parts);
      const left = side === 'middle' ? Math.max(WALL_LABEL_X, (width - size) / 2) : WALL_LABEL_X;
      const box = { left: left - 3, right: left + size + 3, top: 0 };
      box.top = placeLevelLabel(box, y, side, { top: top + READOUT_HEIGHT, bottom }, taken);
      taken.push(box);
      context.fillStyle = palette.ground;
      context.fillRect(box.left, box.top, box.right - box.left, LABEL_HEIGHT);
      drawWallLabelParts(context, parts, left, box.top + LABEL_HEIGHT / 2, palette);
    };
    context.save();
    context.font = `600 ${WALL_LABEL_FONT}px ${palette.fontFamily}`;
    context.textBaseline = 'middle';
    draw(callWall, (price) => wallLabelParts('C', price, strikes, palette, neutral), 'above');
    draw(putWall, (price) => wallLabelParts('P', price, strikes, palette, neutral), 'below');
    draw(gammaFlip, (price) => flipLabelParts(price, palette), 'middle');
    context.restore();
  }
}

/** Keeps the highest prices, and the names of events above them, below the readout of the bar. */
export function leaveRoomForReadout({ priceScales }: CanvasChart, height: number): void {
  const { bottom } = priceScales.list().find(({ id }) => id === MAIN_SCALE_ID)!.scaleMargins;
  priceScales.setScaleMargins(MAIN_SCALE_ID, { top: Math.min(READOUT_HEIGHT / height, 0.3), bottom });
}

const LINES = [
  { id: 'gex-call-wall', level: 'callWall', lineStyle: 'solid' },
  { id: 'gex-put-wall', level: 'putWall', lineStyle: 'solid' },
  { id: 'gex-gamma-flip', level: 'gammaFlip', lineStyle: 'dashed' },
] as const;

/** A line at each level that is known. */
export function syncKeyLevelPriceLines(
  { priceLines }: CanvasChart,
  levels: GexChartOverlay,
  palette: GexPalette,
): void {
  const colors = keyLevelColors(palette);
  for (const { id, level, lineStyle } of LINES) {
    const price = levels[level];
    const line = priceLines.get(id);
    if (price === null) line?.remove();
    else if (line) line.applyOptions({ price, color: colors[level] });
    else {
      priceLines.create({
        id,
        price,
        color: colors[level],
        lineWidth: 2,
        lineStyle,
        axisLabelVisible: false,
      });
    }
  }
}
