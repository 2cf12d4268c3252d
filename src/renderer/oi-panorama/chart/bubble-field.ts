/*
 * Draws the bubbles on a canvas and moves them between layouts. Each call of show stores where a
 * bubble is now and where it should go, and one start time and duration serve all of them. Drawing
 * derives the shapes from that clock and asks for another frame until the movement is over. Hit
 * tests use the same shapes, so the pointer meets bubbles where they are at that moment. Size,
 * palette and view are read again only in refresh, which the owner must call after outside
 * changes.
 */
import { Canvas } from '@/charts/surface/canvas';
import { PixelGrid } from '@/charts/surface/pixel-ratio';
import { clamp } from '@/shared-core/format/numbers';
import type { Point } from '@/ui/page-scale';
import {
  between,
  labelOf,
  layOutBubbles,
  plotOf,
  type Room,
  type Shape,
  type View,
  WHOLE_PLOT,
} from './bubble-layout';
import { type BubblePalette, readBubblePalette } from './bubble-palette';
import type { Bubble } from './bubbles';
import type { OiDensity } from './density';

interface Body {
  bubble: Bubble;
  from: Shape;
  to: Shape;
}

const UPDATE_MS = 400;
const ENTRY_MS = 700;
const HOVER_SCALE = 1.15;
const GLOW_REACH = 14;
const DIMMED = 0.2;
const MOST_ZOOM = 8;

/**
 * Fast at first, then slowing: half of the time covers 1 - 0.5 ** 3 = 0.875 of the way.
 */
const easeOut = (share: number) => 1 - (1 - share) ** 3;

/**
 * The bubbles of a quadrant chart. They glide to where they stand at another time of the day; the canvas is drawn once
 * a frame, and only while something moves.
 */
export class BubbleField {
  readonly #host: HTMLElement;
  readonly #cfg: OiDensity;
  readonly #pixels = new PixelGrid();
  /**
   * The callback reads the palette and the room, which the constructor sets later, so nothing may
   * be drawn before it has finished.
   */
  readonly #canvas = new Canvas(this.#pixels, (ctx) => this.#draw(ctx));
  #palette: BubblePalette;
  #view: View = WHOLE_PLOT;
  #room: Room;
  #bodies: Body[] = [];
  #selected: string | null = null;
  #hovered: string | null = null;
  #startedAt = 0;
  #duration = 0;
  #hasEntered = false;

  constructor(host: HTMLElement, cfg: OiDensity) {
    this.#host = host;
    this.#cfg = cfg;
    // A quiet chart counts as already entered and skips the flight from the origin.
    this.#hasEntered = cfg.quiet;
    this.#palette = readBubblePalette(host);
    this.#room = this.#measure();
    host.append(this.#canvas.getElement());
  }

  /** `isCalm`: the user asks for less movement. */
  show(bubbles: readonly Bubble[], selected: string | null, isCalm: boolean): void {
    // A call without bubbles does not use up the entry; it waits for the first ones that come.
    const isEntry = !this.#hasEntered && bubbles.length > 0;
    // Must be taken before the bodies and the start time are replaced. A call in the middle of a
    // movement then goes on from the places seen on screen, without a jump.
    const now = new Map(this.#bodies.map((body) => [body.bubble.id, this.#shapeOf(body)]));
    const shapes = layOutBubbles(bubbles, this.#room, this.#palette.font);
    const plot = plotOf(this.#room);
    const origin = { x: plot.x(0.5), y: plot.y(0.5), labelAlpha: 0 };
    this.#bodies = bubbles.map((bubble) => {
      const to = shapes.get(bubble.id)!;
      // On entry all bubbles start at the origin in full size. Later, known ones start where they
      // are, and new ones grow from nothing at their own place while the label fades in.
      const from = isEntry ? { ...to, ...origin } : (now.get(bubble.id) ?? { ...to, size: 0, labelAlpha: 0 });
      return { bubble, from, to };
    });
    // A selected id that is not among the bubbles counts as none; otherwise all of them would be
    // dimmed.
    this.#selected = bubbles.some(({ id }) => id === selected) ? selected : null;
    this.#hasEntered ||= isEntry;
    this.#startedAt = performance.now();
    this.#duration = isCalm ? 0 : isEntry ? ENTRY_MS : UPDATE_MS;
    this.#redraw();
  }

  /** Enlarges the plot; what lies at the point stays there. */
  zoomAt({ x, y }: Point, factor: number): void {
    const { gutter } = this.#cfg;
    const { plotWidth, plotHeight } = plotOf(this.#room);
    const { view } = this.#room;
    const zoom = clamp(view.zoom * factor, 1, MOST_ZOOM);
    // Shifts the centre so that the share under the pointer stays put. From zoom 1 to 2 with the
    // pointer a quarter right of the middle, 0.5 + 0.25 * (1 - 0.5) gives 0.625. The clamp keeps
    // the view within the plot, here between 0.25 and 0.75.
    const move = (centre: number, at: number) =>
      clamp(centre + at * (1 / view.zoom - 1 / zoom), 0.5 / zoom, 1 - 0.5 / zoom);
    this.#view = {
      x: move(view.x, (x - gutter.left) / plotWidth - 0.5),
      y: move(view.y, 0.5 - (y - gutter.top) / plotHeight),
      zoom,
    };
    this.refresh();
  }

  /** Draws the bubble under the pointer a little larger. */
  highlight(id: string | null): void {
    // Pointer moves within the same bubble cause no new drawing.
    if (id === this.#hovered) return;
    this.#hovered = id;
    this.#redraw();
  }

  /** The topmost bubble there. */
  bubbleAt({ x, y }: Point): Bubble | undefined {
    // The list runs from large to small as drawn, so the last hit lies on top. The reach is one
    // pixel beyond the edge and leaves out the hover enlargement.
    return this.#bySize().findLast(({ shape }) => Math.hypot(x - shape.x, y - shape.y) <= shape.size / 2 + 1)
      ?.body.bubble;
  }

  /** After a change of the size, of the page's scale or of the theme. */
  refresh(): void {
    this.#palette = readBubblePalette(this.#host);
    this.#room = this.#measure();
    const bubbles = this.#bodies.map(({ bubble }) => bubble);
    const shapes = layOutBubbles(bubbles, this.#room, this.#palette.font);
    // Only the targets change. A running movement bends towards the new places on its old clock; a
    // finished one shows them at once.
    this.#bodies = this.#bodies.map((body) => ({ ...body, to: shapes.get(body.bubble.id)! }));
    this.#redraw();
  }

  #redraw(): void {
    this.#canvas.update(0, 0, this.#room.width, this.#room.height);
  }

  dispose(): void {
    this.#canvas.destroy();
    this.#canvas.getElement().remove();
  }

  #measure(): Room {
    this.#pixels.measure(this.#host);
    const { clientWidth: width, clientHeight: height } = this.#host;
    const { gutter, quiet } = this.#cfg;
    return { width, height, gutter, view: this.#view, isSmallScreen: quiet };
  }

  /** How far the present movement has come. */
  #progress(): number {
    const elapsed = performance.now() - this.#startedAt;
    // With a duration of 0 this is 1 straight away, and 0 / 0 is never computed.
    return elapsed >= this.#duration ? 1 : easeOut(elapsed / this.#duration);
  }

  #shapeOf({ from, to }: Body, progress = this.#progress()): Shape {
    return progress === 1 ? to : between(from, to, progress);
  }

  /** Small ones lie on large ones. */
  #bySize() {
    // Read once, so that all shapes of a frame belong to the same moment.
    const progress = this.#progress();
    return this.#bodies
      .map((body) => ({ body, shape: this.#shapeOf(body, progress) }))
      .sort((a, b) => b.shape.size - a.shape.size);
  }

  #draw(ctx: CanvasRenderingContext2D): void {
    // Read before drawing: if the time runs out during this frame, one more still follows with the
    // bubbles at their final places.
    const isMoving = this.#progress() < 1;
    const shown = this.#bySize();
    // The clip set there has to come first to hold for bubbles and labels too.
    if (this.#cfg.roam) this.#drawPlot(ctx);
    for (const { body, shape } of shown) this.#drawBubble(ctx, body.bubble, shape);
    ctx.font = this.#palette.font;
    ctx.textBaseline = 'middle';
    ctx.fillStyle = this.#palette.text;
    const { ratio } = this.#pixels;
    // At rest, labels snap to device pixels to look sharp: at a ratio of 2, 10.3 becomes 10.5. In
    // motion, snapping would make them jitter.
    const rest = (value: number) => (isMoving ? value : Math.round(value * ratio) / ratio);
    // A second pass, so that no bubble covers a label.
    for (const { body, shape } of shown) {
      const { id } = body.bubble;
      const alpha = id === this.#hovered || id === this.#selected ? 1 : shape.labelAlpha;
      if (alpha === 0) continue;
      // Labels of dimmed bubbles keep twice the opacity of their circles, 0.4, to stay readable.
      ctx.globalAlpha = alpha * (this.#isDim(body.bubble) ? 2 * DIMMED : 1);
      ctx.fillText(labelOf(body.bubble), rest(shape.x + shape.labelX), rest(shape.y + shape.labelY));
    }
    if (isMoving) this.#redraw();
  }

  /** A plot that can be zoomed has its lines here, and nothing beyond its edges. */
  #drawPlot(ctx: CanvasRenderingContext2D): void {
    const { left, top } = this.#cfg.gutter;
    const plot = plotOf(this.#room);
    ctx.beginPath();
    ctx.rect(left, top, plot.plotWidth, plot.plotHeight);
    ctx.clip();
    ctx.fillStyle = this.#palette.line;
    ctx.fillRect(plot.x(0.5), top, 1, plot.plotHeight);
    ctx.fillRect(left, plot.y(0.5), plot.plotWidth, 1);
  }

  #isDim({ id }: Bubble): boolean {
    return this.#selected !== null && id !== this.#selected;
  }

  #drawBubble(ctx: CanvasRenderingContext2D, bubble: Bubble, { x, y, size }: Shape): void {
    const { dim, rise, fall, ground } = this.#palette;
    const isDim = this.#isDim(bubble);
    // A change of exactly zero takes the rising colour.
    const paint = isDim ? dim : bubble.rawY >= 0 ? rise : fall;
    const radius = (size / 2) * (bubble.id === this.#hovered ? HOVER_SCALE : 1);
    const circle = (reach: number) => {
      ctx.beginPath();
      ctx.arc(x, y, reach, 0, 2 * Math.PI);
    };
    const isSelected = bubble.id === this.#selected;
    ctx.globalAlpha = isDim ? DIMMED : isSelected ? 1 : this.#cfg.pointOpacity;
    if (isSelected || (bubble.glows && !isDim)) {
      // The glow starts at the bubble's edge and fades out 14 pixels further; it is painted first
      // so that the fill lies over it.
      const glow = ctx.createRadialGradient(x, y, radius, x, y, radius + GLOW_REACH);
      glow.addColorStop(0, paint.glow);
      glow.addColorStop(1, paint.none);
      ctx.fillStyle = glow;
      circle(radius + GLOW_REACH);
      ctx.fill();
    }
    ctx.fillStyle = paint.fill;
    circle(radius);
    ctx.fill();
    if (isDim) return;
    // Parts bubbles that overlap.
    ctx.strokeStyle = ground;
    ctx.lineWidth = 1;
    // Strokes the circle that was just filled, as the path is still the current one.
    ctx.stroke();
  }
}
