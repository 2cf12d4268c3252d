import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import { MAIN_SCALE_ID } from '@/charts/canvas/chart-core';
import type { OverlayScope, Primitive } from '@/charts/canvas/contract';
import { colorWithAlphaHex } from '@/ui/colors';
import type { GexPalette } from '../records/gex-palette';
import {
  drawWallLabelParts,
  flipLabelParts,
  keyLevelColors,
  wallLabelParts,
  widthOfParts,
} from '../records/level-text';
import { EMPTY_STRUCTURE, type GexChartOverlay } from '../structure/live-structure';

const WALL_BAND_HALF_H = 6;
const WALL_BAND_ALPHA = 0.1;
const WALL_LABEL_X = 8;
const WALL_LABEL_FONT = 10.5;
/** The readout of the bar under the crosshair stands there, from the left. */
const READOUT_HEIGHT = 26;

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
      { id: 'gex-wall-labels', layer: 'series', zOrder: 10, draw: (scope) => this.#drawLabels(scope) },
    ],
  };
  #requestUpdate: ((layer?: 'series') => void) | undefined;
  #levels: GexChartOverlay = EMPTY_STRUCTURE;
  #locateTime: number | null = null;
  #palette: GexPalette | undefined;

  setModel(levels: GexChartOverlay, locateTime: number | null, palette: GexPalette): void {
    this.#levels = levels;
    this.#locateTime = locateTime;
    this.#palette = palette;
    this.#requestUpdate?.('series');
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

  #drawLabels({ context, width, mainPaneTop: top, mainPaneHeight, theme, ...scope }: OverlayScope): void {
    const { callWall, putWall, gammaFlip, strikes } = this.#levels;
    const palette = this.#palette;
    if (!palette) return;
    const neutral = theme.axis.timeText;
    const placeOf = (price: number | null) => {
      const y = price === null ? undefined : scope.priceToCoordinate(price);
      return y !== undefined && y >= top && y <= top + mainPaneHeight ? y : undefined;
    };
    context.save();
    context.font = `600 ${WALL_LABEL_FONT}px ${palette.fontFamily}`;
    const callY = placeOf(callWall);
    if (callWall !== null && callY !== undefined) {
      const parts = wallLabelParts('C', callWall, strikes, palette, neutral);
      const isBesideReadout = callY < top + READOUT_HEIGHT + WALL_LABEL_FONT;
      context.textBaseline = isBesideReadout ? 'top' : 'bottom';
      const x = isBesideReadout ? width - WALL_LABEL_X - widthOfParts(context, parts) : WALL_LABEL_X;
      drawWallLabelParts(context, parts, x, callY + (isBesideReadout ? 3 : -3), palette);
    }
    const putY = placeOf(putWall);
    if (putWall !== null && putY !== undefined) {
      context.textBaseline = 'top';
      drawWallLabelParts(
        context,
        wallLabelParts('P', putWall, strikes, palette, neutral),
        WALL_LABEL_X,
        putY + 3,
        palette,
      );
    }
    const flipY = placeOf(gammaFlip);
    if (gammaFlip !== null && flipY !== undefined) {
      const parts = flipLabelParts(gammaFlip, palette);
      context.textBaseline = 'bottom';
      drawWallLabelParts(
        context,
        parts,
        Math.max(8, (width - widthOfParts(context, parts)) / 2),
        flipY - 3,
        palette,
      );
    }
    context.restore();
  }
}

/** Keeps the highest prices, and the names of events above them, below the readout of the bar. */
export function leaveRoomForReadout({ priceScales }: CanvasChart, height: number): void {
  const { bottom } = priceScales.list().find(({ id }) => id === MAIN_SCALE_ID)!.scaleMargins;
  priceScales.setScaleMargins(MAIN_SCALE_ID, { top: READOUT_HEIGHT / height, bottom });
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
