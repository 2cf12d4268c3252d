import type { OverlayScope, Point, Primitive, TimeRange } from '@/charts/canvas/contract';
import { formatNumber, formatNumberWithSign } from '@/shared-core/format/numbers';
import { type ExpectedMovePlan, type MovePoint, samplePoints } from './expected-move-plan';

const MOST_POINTS = 125;
const LINE_WIDTH = 1.5;
const DASH = [4, 3];
const POINT_RADIUS = 2.5;
const LABEL_OFFSET = 8;
/** Beyond the plot's edges. */
const MARGIN = 8;

type Placed = Point & { of: MovePoint };

/** What the line means at a point: 3450.00 (+4.2%). What rounds to nothing has no sign. */
export const moveText = (price: number, pct: number, decimals: number): string =>
  `${price.toFixed(decimals)} (${formatNumberWithSign(formatNumber(pct, 1, 1))}%)`;

function strokeSegments(context: CanvasRenderingContext2D, points: readonly Placed[]): void {
  // Segments end at the rim of the dots.
  const rim = Math.max(POINT_RADIUS - LINE_WIDTH / 2, 1);
  context.beginPath();
  points.forEach((to, index) => {
    const from = points[index - 1];
    const length = from ? Math.hypot(to.x - from.x, to.y - from.y) : 0;
    if (!from || length <= 2 * rim) return;
    const [dx, dy] = [((to.x - from.x) / length) * rim, ((to.y - from.y) / length) * rim];
    context.moveTo(from.x + dx, from.y + dy);
    context.lineTo(to.x - dx, to.y - dy);
  });
  context.setLineDash(DASH);
  context.lineWidth = LINE_WIDTH;
  context.stroke();
  context.setLineDash([]);
}

function drawDots(context: CanvasRenderingContext2D, points: readonly Placed[]): void {
  points.forEach(({ x, y }, index) => {
    context.beginPath();
    context.arc(x, y, POINT_RADIUS, 0, Math.PI * 2);
    if (index < points.length - 1) {
      context.fill();
      return;
    }
    context.lineWidth = 2;
    context.stroke();
  });
}

/** The two lines along which a price goes that moves as far as its options expect, with their ends named. */
export class ExpectedMoveLines {
  readonly primitive: Primitive = {
    id: 'light-chart/expected-move',
    zOrder: 2,
    attached: ({ requestUpdate }) => {
      this.#requestUpdate = requestUpdate;
    },
    detached: () => {
      this.#requestUpdate = undefined;
    },
    draw: (scope) => {
      const { up, down } = scope.theme.series;
      this.#drawLine(scope, this.#up, up.body, 'above');
      this.#drawLine(scope, this.#down, down.body, 'below');
    },
    autoscaleInfo: () => {
      const seen = this.readView();
      const prices = [...this.#up, ...this.#down]
        .filter(({ time }) => seen && time >= seen.from && time <= seen.to)
        .map(({ price }) => price);
      return prices.length > 0
        ? { price: { min: Math.min(...prices), max: Math.max(...prices) } }
        : undefined;
    },
  };
  /** What of the chart is in view: lines elsewhere don't stretch its prices. */
  readView: () => TimeRange | undefined = () => undefined;
  readonly #decimals: number;
  #requestUpdate: (() => void) | undefined;
  #hasLabels = true;
  #plan: ExpectedMovePlan = { up: [], down: [] };
  #up: readonly MovePoint[] = [];
  #down: readonly MovePoint[] = [];

  constructor(decimals: number) {
    this.#decimals = decimals;
  }

  /** Of every trading day, also where the lines have no dot. */
  get plan(): ExpectedMovePlan {
    return this.#plan;
  }
  show(plan: ExpectedMovePlan): void {
    const isEmpty = this.#up.length + plan.up.length === 0;
    this.#plan = plan;
    if (isEmpty) return;
    this.#up = samplePoints(plan.up, MOST_POINTS);
    this.#down = samplePoints(plan.down, MOST_POINTS);
    this.#requestUpdate?.();
  }

  /** Without them while others stand on the lines. */
  setLabelled(hasLabels: boolean): void {
    if (hasLabels === this.#hasLabels) return;
    this.#hasLabels = hasLabels;
    this.#requestUpdate?.();
  }

  #drawLine(scope: OverlayScope, line: readonly MovePoint[], color: string, side: 'above' | 'below'): void {
    const { context, width } = scope;
    const points = line.flatMap((of): Placed[] => {
      const x = scope.timeToCoordinate(of.time);
      const y = scope.priceToCoordinate(of.price);
      const isSeen = x !== undefined && x >= -MARGIN && x <= width + MARGIN;
      return isSeen && y !== undefined ? [{ x, y, of }] : [];
    });
    const last = points.at(-1);
    if (!last) return;
    context.save();
    context.strokeStyle = color;
    context.fillStyle = color;
    strokeSegments(context, points);
    drawDots(context, points);

    if (this.#hasLabels) this.#drawLabel(scope, last, side);
    context.restore();
  }

  #drawLabel({ context, width, theme }: OverlayScope, last: Placed, side: 'above' | 'below'): void {
    context.font = `600 11px ${getComputedStyle(context.canvas).fontFamily}`;
    const text = moveText(last.of.price, last.of.pct, this.#decimals);
    const half = context.measureText(text).width / 2;
    const x = Math.min(Math.max(last.x, half + 2), width - half - 2);
    context.textAlign = 'center';
    context.textBaseline = side === 'above' ? 'bottom' : 'top';
    const y = last.y + (side === 'above' ? -LABEL_OFFSET : LABEL_OFFSET);
    // Readable over candles, too.
    context.lineWidth = 3;
    context.lineJoin = 'round';
    context.strokeStyle = theme.surface.chart;
    context.strokeText(text, x, y);
    context.fillText(text, x, y);
  }
}
