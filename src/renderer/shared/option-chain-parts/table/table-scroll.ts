/*
 * Holds one horizontal offset for a chain's table and writes it straight to the two header strips,
 * the slider and the canvas. Parts arrive through the attach methods or plain fields, and a change
 * of size leads to `measure`, which derives the largest offset, clamps the current one and
 * repaints. Vertical scrolling takes another path: `#followScroll` only realigns the picture while
 * the rows painted last reach far enough, and calls `repaint` otherwise. `contentWidth` has to be
 * set before `measure`, since the largest offset is derived from it.
 */
import { clamp } from '@/shared-core/format/numbers';
import type { ChainBodyHandle } from './CanvasOptionChainBody';
import { OPTION_CHAIN_ROW_HEIGHT, wholeColumns } from './geometry';
import { centreRow, partInView, showRow } from './rows-in-view';
import { listenSideways } from './sideways-gestures';

/** Drawn above and below the rows in view: while the user scrolls, the picture must not end before the next is there. */
const SPARE_ROWS = 4;
/**
 * The height of 2 rows out of 4: a new picture is painted while some spare rows are still left,
 * not once they have run out.
 */
const LEAST_SPARE = (SPARE_ROWS / 2) * OPTION_CHAIN_ROW_HEIGHT;

export interface SliderHandle {
  readonly sync: (value: number) => void;
}

/**
 * Keeps the column heads, the rows and the slider of a chain's table on one offset, and the canvas over the rows in
 * view. Nothing of it goes through a render.
 */
export class TableScroll {
  offsetX = 0;
  maxOffsetX = 0;
  enabled = false;
  contentWidth = 0;
  slider: SliderHandle | null = null;
  callHeader: HTMLElement | null = null;
  putHeader: HTMLElement | null = null;
  callViewport: HTMLElement | null = null;
  #canvas: ChainBodyHandle | null = null;
  #root: HTMLElement | null = null;
  #body: HTMLElement | null = null;
  /**
   * The stretch of the body, in pixels, that the last paint spanned, spare rows included.
   * `#followScroll` compares the view with it.
   */
  #covered = { top: 0, end: 0 };
  /**
   * An element that has a size is reported once after it is first observed, so the attach methods
   * need no `measure` of their own.
   */
  readonly #sizes = new ResizeObserver(() => this.measure());
  readonly #changed: () => void;

  /** `changed` hears of another largest offset. */
  constructor(changed: () => void) {
    this.#changed = changed;
  }

  attachCanvas(canvas: ChainBodyHandle): () => void {
    this.#canvas = canvas;
    this.repaint();
    return () => {
      this.#canvas = null;
    };
  }

  attachBody(body: HTMLElement): () => void {
    this.#body = body;
    return this.#watchSize(body, () => {
      this.#body = null;
    });
  }

  attachCallViewport(viewport: HTMLElement): () => void {
    this.callViewport = viewport;
    return this.#watchSize(viewport, () => {
      this.callViewport = null;
    });
  }

  attachRoot(root: HTMLElement): () => void {
    this.#root = root;
    const stopListening = listenSideways(root, this);
    const follow = () => this.#followScroll();
    // Caught on its way down, so that the page around the table is heard, too.
    document.addEventListener('scroll', follow, { passive: true, capture: true });
    return this.#watchSize(root, () => {
      stopListening();
      document.removeEventListener('scroll', follow, { capture: true });
      this.#root = null;
    });
  }

  #watchSize(element: HTMLElement, detach: () => void): () => void {
    this.#sizes.observe(element);
    return () => {
      this.#sizes.unobserve(element);
      detach();
    };
  }

  /**
   * Content of 900 px in a side of 600 px gives a largest offset of 300, and an offset of 400 is
   * pulled back to it. Content narrower than the side gives 0.
   */
  measure(): void {
    const largest = Math.max(0, this.contentWidth - this.#sideWidth);
    const hasChanged = largest !== this.maxOffsetX;
    this.maxOffsetX = largest;
    this.offsetX = clamp(this.offsetX, 0, largest);
    this.repaint();
    this.slider?.sync(this.offsetX);
    // Comes last, so that the listener finds the offset clamped and the picture painted.
    if (hasChanged) this.#changed();
  }

  get #sideWidth(): number {
    return this.callViewport?.clientWidth ?? 0;
  }

  /**
   * An arrow function in a field, because it is handed on without its object and must keep `this`.
   */
  readonly setOffsetX = (next: number): void => {
    const offset = clamp(next, 0, this.maxOffsetX);
    if (offset === this.offsetX) return;
    this.offsetX = offset;
    this.repaint();
    this.slider?.sync(offset);
  };

  readonly scrollToUnderlying = (rowIndex: number): boolean =>
    this.#root !== null &&
    this.#body !== null &&
    rowIndex >= 0 &&
    centreRow(this.#root, this.#body, rowIndex);

  readonly revealRow = (rowIndex: number): void => {
    if (this.#root && this.#body) showRow(this.#root, this.#body, rowIndex);
  };

  repaint(): void {
    const sideViewportWidth = this.#sideWidth;
    const move = (strip: HTMLElement | null, x: number) => {
      if (!strip) return;
      const { first, end } = wholeColumns(-x, sideViewportWidth);
      strip.style.transform = `translateX(${x}px)`;
      strip.style.clipPath = `inset(0 calc(100% - ${end}px) 0 ${first}px)`;
    };
    // The calls mirror the puts. With 900 px of content in 600 px, offset 0 puts this strip at
    // -300, its right end in view, and offset 300 puts it at 0, while the put strip goes from 0 to
    // -300.
    move(this.callHeader, this.offsetX + sideViewportWidth - this.contentWidth);
    move(this.putHeader, -this.offsetX);
    if (!this.#canvas || !this.#body) return;
    const inView = partInView(this.#root, this.#body);
    const rowCount = this.#body.clientHeight / OPTION_CHAIN_ROW_HEIGHT;
    const firstRow = Math.floor(inView.top / OPTION_CHAIN_ROW_HEIGHT);
    // As many rows wherever the user is: another size would clear the canvas.
    const drawn = Math.min(rowCount, Math.ceil(inView.most / OPTION_CHAIN_ROW_HEIGHT) + 1 + 2 * SPARE_ROWS);
    // In a body of 100 rows with a view of 10, 19 rows are drawn. With row 50 on top they begin at
    // 46; near the end they begin at 81 at the latest, so the picture stays inside the body.
    const first = clamp(firstRow - SPARE_ROWS, 0, rowCount - drawn);
    const [top, height] = [first * OPTION_CHAIN_ROW_HEIGHT, drawn * OPTION_CHAIN_ROW_HEIGHT];
    this.#covered = { top, end: top + height };
    const { offsetX } = this;
    this.#canvas.paint(
      { offsetX, sideViewportWidth, scrollTop: top, viewportHeight: height },
      { firstRow, scroller: inView.scroller },
    );
  }

  #followScroll(): void {
    if (!this.#canvas || !this.#body) return;
    const { top, end, scroller } = partInView(this.#root, this.#body);
    const covered = this.#covered;
    // At the first row there is nothing more to draw above, so a lack of spare rows there must not
    // cause a repaint on each scroll event. The next line treats the last row alike.
    const isCoveredAbove = covered.top === 0 || top - covered.top >= LEAST_SPARE;
    const isCoveredBelow = covered.end >= this.#body.clientHeight || covered.end - end >= LEAST_SPARE;
    if (isCoveredAbove && isCoveredBelow)
      this.#canvas.align({ firstRow: Math.floor(top / OPTION_CHAIN_ROW_HEIGHT), scroller });
    else this.repaint();
  }
}
