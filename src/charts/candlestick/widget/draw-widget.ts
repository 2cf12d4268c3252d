import { Canvas } from '@/charts/surface/canvas';
import type { PixelGrid } from '@/charts/surface/pixel-ratio';
import { UpdateLevel } from '../constants';
import type { Pane } from '../contract';
import type { View } from '../view/view';
import { WidgetImp } from './widget';

export type DrawOwner = Pane & { getPixelGrid(): PixelGrid };

/**
 * Two layers: one for what changes with the data, above it one for what follows the pointer, so that a pointer
 * move leaves the candles alone.
 */
export abstract class DrawWidget<Owner extends DrawOwner = DrawOwner> extends WidgetImp<Owner> {
  readonly #main: Canvas;
  readonly #overlay: Canvas;
  #placedAs = '';
  #isOverlayBlank = false;

  constructor(rootContainer: HTMLElement, pane: Owner) {
    super(rootContainer, pane);
    const pixels = pane.getPixelGrid();
    const container = this.getContainer();
    container.style.cssText = 'position:absolute;top:0;left:0;overflow:hidden;z-index:1;cursor:crosshair';
    this.#main = new Canvas(pixels, (ctx) => this.updateMain(ctx));
    this.#overlay = new Canvas(pixels, (ctx) => {
      this.#isOverlayBlank = !this.hasOverlay();
      if (!this.#isOverlayBlank) this.updateOverlay(ctx);
    });
    container.append(this.#main.getElement(), this.#overlay.getElement());
  }

  protected abstract updateMain(ctx: CanvasRenderingContext2D): void;
  protected abstract updateOverlay(ctx: CanvasRenderingContext2D): void;

  /** Whether the upper layer has anything to show; while it stays blank it is left alone. */
  protected hasOverlay(): boolean {
    return true;
  }

  /** Whether the lower layer must change with what the upper one now covers. */
  protected isMainOutdated(): boolean {
    return false;
  }

  protected drawViews(ctx: CanvasRenderingContext2D, views: readonly View[]): void {
    for (const view of views) {
      ctx.save();
      view.draw(ctx);
      ctx.restore();
    }
  }

  protected override updateImp(level: UpdateLevel): void {
    const { left, top, width, height } = this.getBounding();
    const place = `left:${left}px;width:${width}px;height:${height}px`;
    const isResized = place !== this.#placedAs;
    if (isResized) {
      this.#placedAs = place;
      Object.assign(this.getContainer().style, {
        left: `${left}px`,
        width: `${width}px`,
        height: `${height}px`,
      });
    }
    const drawsAll = isResized || level === UpdateLevel.Drawer || level === UpdateLevel.All;
    if (drawsAll || level === UpdateLevel.Main || this.isMainOutdated())
      this.#main.update(left, top, width, height);
    const isBlank = this.#isOverlayBlank && !isResized && !this.hasOverlay();
    if ((drawsAll || level === UpdateLevel.Overlay) && !isBlank) {
      this.#overlay.update(left, top, width, height);
    }
  }

  /** Draws what is on screen into a picture whose context counts in the page's pixels. */
  drawInto(picture: CanvasRenderingContext2D, includeOverlay: boolean): void {
    const { left, top, width, height } = this.getBounding();
    if (width <= 0 || height <= 0) return;
    picture.save();
    picture.beginPath();
    picture.rect(left, top, width, height);
    picture.clip();
    picture.translate(left, top);
    this.updateMain(picture);
    if (includeOverlay) this.updateOverlay(picture);
    picture.restore();
  }

  override destroy(): void {
    this.#main.destroy();
    this.#overlay.destroy();
    super.destroy();
  }
}
