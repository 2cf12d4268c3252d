import { Canvas } from '@/charts/surface/canvas';
import { CanvasHost } from '@/charts/surface/canvas-host';
import { clamp } from '@/shared-core/format/numbers';
import type { Point } from '@/ui/page-scale';
import { layOutBubbles, plotOf, type Room, type View, WHOLE_PLOT } from './bubble-layout';
import { BubbleMotion } from './bubble-motion';
import { type BubblePalette, readBubblePalette } from './bubble-palette';
import type { Bubble } from './bubbles';
import type { OiDensity } from './density';
import { paintScene } from './paint-bubbles';

const UPDATE_MS = 400;
const ENTRY_MS = 700;
const MOST_ZOOM = 8;

/**
 * The bubbles of a quadrant chart. They glide to where they stand at another time of the day; the canvas is drawn once
 * a frame, and only while something moves.
 */
export class BubbleField {
  readonly #host: HTMLElement;
  readonly #cfg: OiDensity;
  readonly #box: CanvasHost;
  readonly #canvas: Canvas;
  readonly #stopFollowing: () => void;
  readonly #motion = new BubbleMotion();
  #palette: BubblePalette;
  #view: View = WHOLE_PLOT;
  #room: Room;
  #selected: string | null = null;
  #hovered: string | null = null;
  #hasEntered = false;

  constructor(host: HTMLElement, cfg: OiDensity) {
    this.#host = host;
    this.#cfg = cfg;
    this.#hasEntered = cfg.quiet;
    this.#palette = readBubblePalette(host);
    const box = new CanvasHost(host);
    this.#canvas = new Canvas(box.pixels, (ctx) => this.#draw(ctx));
    host.append(this.#canvas.getElement());
    this.#box = box;
    box.measure();
    this.#room = this.#measure();
    this.#stopFollowing = box.follow(() => this.refresh());
  }

  /** `isCalm`: the user asks for less movement. */
  show(bubbles: readonly Bubble[], selected: string | null, isCalm: boolean): void {
    const isEntry = !this.#hasEntered && bubbles.length > 0;
    this.#hasEntered ||= isEntry;
    const plot = plotOf(this.#room);
    const centre = { x: plot.x(0.5), y: plot.y(0.5) };
    this.#motion.start(
      bubbles,
      this.#layOut(bubbles),
      (to) => ({ ...to, ...(isEntry ? centre : { size: 0 }), labelAlpha: 0 }),
      isCalm ? 0 : isEntry ? ENTRY_MS : UPDATE_MS,
    );
    this.#selected = bubbles.some(({ id }) => id === selected) ? selected : null;
    this.#redraw();
  }

  /** Enlarges the plot; what lies at the point stays there. */
  zoomAt({ x, y }: Point, factor: number): void {
    const { gutter } = this.#cfg;
    const { plotWidth, plotHeight } = plotOf(this.#room);
    const { view } = this.#room;
    const zoom = clamp(view.zoom * factor, 1, MOST_ZOOM);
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
    if (id === this.#hovered) return;
    this.#hovered = id;
    this.#redraw();
  }

  /** The topmost bubble there. */
  bubbleAt({ x, y }: Point): Bubble | undefined {
    return this.#stack().findLast(({ shape }) => Math.hypot(x - shape.x, y - shape.y) <= shape.size / 2 + 1)
      ?.bubble;
  }

  /** After a change of the size, of the page's scale or of the theme. */
  refresh(): void {
    this.#palette = readBubblePalette(this.#host);
    this.#room = this.#measure();
    this.#motion.redirect((bubbles) => this.#layOut(bubbles));
    this.#redraw();
  }

  #redraw(): void {
    this.#canvas.update(0, 0, this.#room.width, this.#room.height);
  }

  dispose(): void {
    this.#stopFollowing();
    this.#canvas.destroy();
    this.#canvas.getElement().remove();
  }

  #measure(): Room {
    const { size, pixels } = this.#box;
    const { gutter, quiet } = this.#cfg;
    // As the chart beneath, which draws the axes.
    const [width, height] = [pixels.wholeWithin(size.width), pixels.wholeWithin(size.height)];
    return { width, height, gutter, view: this.#view, isSmallScreen: quiet };
  }

  #layOut(bubbles: readonly Bubble[]) {
    return layOutBubbles(bubbles, this.#room, this.#palette.font);
  }

  /** From the lowest to the topmost: small ones lie on large ones, the selected one on all. */
  #stack() {
    const isSelected = ({ bubble }: { bubble: Bubble }) => Number(bubble.id === this.#selected);
    return this.#motion
      .getPlaced()
      .sort((a, b) => isSelected(a) - isSelected(b) || b.shape.size - a.shape.size);
  }

  #draw(ctx: CanvasRenderingContext2D): void {
    const isMoving = !this.#motion.isOver();
    const { ratio } = this.#box.pixels;
    paintScene(ctx, {
      shown: this.#stack(),
      selected: this.#selected,
      hovered: this.#hovered,
      palette: this.#palette,
      cfg: this.#cfg,
      room: this.#room,
      snap: (place) => (isMoving ? place : Math.round(place * ratio) / ratio),
    });
    if (isMoving) this.#redraw();
  }
}
