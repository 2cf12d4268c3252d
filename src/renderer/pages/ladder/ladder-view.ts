import type { Point } from '@/ui/page-scale';
import type { CombinationQuote } from '../../shared/trading/instruments/synthetic-quote';
import { hitFromRows, type LadderAction, type LadderHit, rowIndexAt } from './ladder-actions';
import { clampScroll, LADDER_ROW_COUNT, ROW_HEIGHT, scrollToCenter } from './ladder-layout';
import { buildLadderRows, type LadderRow, resolveLadderCenterPrice } from './ladder-rows';
import { isLadderPriceNearViewportEdge, resolveLadderViewport } from './ladder-viewport';

/** So close to the edge of the view the market is followed. */
const LADDER_EDGE_MARGIN_ROWS = 2;
/** Nobody stops a finger that is already on its way. */
const REACTION_MS = 300;

export interface LadderTerms {
  readonly tick: number;
  readonly productClass: string;
}

export interface LadderPicture {
  readonly rows: readonly LadderRow[];
  readonly scroll: number;
  readonly width: number;
  readonly height: number;
  /** The order under the pointer, and how far down the pointer is. */
  readonly hover: { readonly hit: LadderHit; readonly y: number } | undefined;
}

export interface LadderClick {
  readonly action: LadderAction;
  readonly price: number;
  /** The market has only just moved this order under the pointer: the user may have meant another one. */
  readonly isSudden: boolean;
}

/**
 * Where the ladder stands and what a pointer on it means. A click means what the user has seen: the picture drawn
 * last, wherever the market has gone since.
 */
export class LadderView {
  terms: LadderTerms;
  #market: CombinationQuote | undefined;
  #center: number | undefined;
  #scroll = 0;
  #width = 0;
  #height = 0;
  /** While the user is looking elsewhere the ladder does not follow the market. */
  #isScrolledByHand = false;
  #pointer: Point | undefined;
  #pressedAt: Point | undefined;
  #picture: LadderPicture | undefined;
  /** All prices have moved since the last picture, if there was one: another contract's ladder may have stood there. */
  #hasJumped = false;
  #changedUnderPointerAt = Number.NEGATIVE_INFINITY;

  constructor(terms: LadderTerms) {
    this.terms = terms;
  }

  /** Yields whether the ladder has moved to follow the market. */
  takeMarket(market: CombinationQuote | undefined): boolean {
    this.#market = market;
    const latest = resolveLadderCenterPrice(market, this.terms.productClass);
    if (latest === undefined) return false;
    const mayStay = this.#center !== undefined && (this.#isScrolledByHand || !this.#isNearEdge(latest));
    if (mayStay) return false;
    this.#center = latest;
    this.#scroll = scrollToCenter(this.#height);
    this.#hasJumped = true;
    return true;
  }

  resize(width: number, height: number): void {
    this.#width = width;
    this.#height = height;
    this.#scroll = scrollToCenter(height);
  }

  scrollBy(distance: number): void {
    this.#isScrolledByHand = true;
    this.#scroll = clampScroll(this.#scroll + distance, this.#height);
  }

  /** Yields the order at the pointer. */
  movePointer(pointer: Point): LadderHit | undefined {
    this.#pointer = pointer;
    return this.#hit(this.#picture);
  }

  leave(): void {
    this.#pointer = undefined;
    this.#isScrolledByHand = false;
  }

  /** What is to be drawn now; from then on clicks mean this. Nothing as long as there is no price. */
  compose(now: number): LadderPicture | undefined {
    const { tick, productClass } = this.terms;
    const [market, centerPrice] = [this.#market, this.#center];
    const hasRoom = this.#width > 0 && this.#height > 0;
    if (!market || centerPrice === undefined || !hasRoom || !(tick > 0 && Number.isFinite(tick))) return;
    const rows = buildLadderRows({ centerPrice, tick, market, rowCount: LADDER_ROW_COUNT, productClass });
    const picture = { rows, scroll: this.#scroll, width: this.#width, height: this.#height };
    const before = this.#hit(this.#picture);
    const hit = this.#hit(picture);
    if (this.#hasJumped || !isSameOrder(before, hit)) this.#changedUnderPointerAt = now;
    this.#hasJumped = false;
    this.#picture = { ...picture, hover: hit && this.#pointer && { hit, y: this.#pointer.y } };
    return this.#picture;
  }

  press(pointer: Point): void {
    this.#pressedAt = pointer;
  }

  /**
   * `at` is the moment of the click, on the clock of `compose`. Who lets go on another row or side than he has pressed
   * has thought better of it.
   */
  click(pointer: Point, at: number): LadderClick | undefined {
    const hit = this.movePointer(pointer);
    if (!hit || !this.#isWherePressed(pointer)) return undefined;
    const isSudden = at - this.#changedUnderPointerAt < REACTION_MS;
    return { action: hit.action, price: hit.row.price, isSudden };
  }

  #isWherePressed(pointer: Point): boolean {
    const [from, to] = [this.#pressedAt ?? pointer, pointer].map(({ x, y }) => ({
      row: rowIndexAt(y, this.#picture?.scroll ?? 0),
      isLeft: x < this.#width / 2,
    }));
    return from?.row === to?.row && from?.isLeft === to?.isLeft;
  }

  #hit(picture: Omit<LadderPicture, 'hover'> | undefined): LadderHit | undefined {
    if (!picture || !this.#pointer) return undefined;
    const { x, y } = this.#pointer;
    return hitFromRows(picture.rows, y, picture.scroll, x, picture.width / 2);
  }

  #isNearEdge(price: number): boolean {
    const { tick } = this.terms;
    const viewport = resolveLadderViewport({
      anchorPrice: this.#center ?? price,
      tick,
      scroll: this.#scroll,
      viewHeight: this.#height,
      rowHeight: ROW_HEIGHT,
      rowCount: LADDER_ROW_COUNT,
    });
    return isLadderPriceNearViewportEdge(viewport, price, tick, LADDER_EDGE_MARGIN_ROWS);
  }
}

const isSameOrder = (one: LadderHit | undefined, other: LadderHit | undefined): boolean =>
  one?.action === other?.action && one?.row.price === other?.row.price;
