/*
 * Turns pointer, click, context-menu and key events on the upper canvas into calls on the host's
 * actions, and keeps both canvases drawn. Hits are only indexes into the current table, so the
 * cell under a resting pointer is looked up again when the table or the view changes. Hover,
 * clicks and keys ask the shared frame clock for a drawing; a new table or viewport is drawn at
 * once. After use, dispose must run, as it ends the canvas listeners, the timer, the ratio watcher
 * and the waiting frame.
 */
import { watchPixelRatio } from '@/charts/surface/pixel-ratio';
import { frameClock } from '@/charts/surface/shared-frame-clock';
import { isSecondHalf } from '@/ui/double-click';
import { pointIn } from '@/ui/page-scale';
import { REACTION_MS } from '../../../ground/window/stray-input';
import type { OptionType } from '../model/chain-model';
import { ChainCursor } from './chain-cursor';
import { ChainSurface } from './chain-surface';
import {
  type ChainActivation,
  type ChainTable,
  columnsOf,
  describeHit,
  optionRowAt,
  quoteAt,
  resolveCanvasOptionChainActivation,
  resolveCanvasOptionChainTimeSeries,
} from './chain-table';
import {
  type ChainHit,
  type ChainViewport,
  getCanvasOptionChainHit,
  sameHit,
  type TableView,
} from './geometry';
import type { ChainMarks } from './paint-ground';
import type { RowSweep } from './row-sweep';

export interface ChainActions {
  readonly activate: (activation: ChainActivation) => void;
  readonly focusStrike: (strike: number) => void;
  /** False where the host shows no series: the platform's own menu stays. */
  readonly openTimeSeries: (strike: number, optionType: OptionType) => boolean;
  /** The price under the pointer that would become a leg. */
  readonly pointAt: (hit: ChainHit | null) => void;
  /** Called when the keys have moved to a row. */
  readonly revealRow: (rowIndex: number) => void;
}

/** After the last step of a scroll. */
const REST_MS = 100;

/**
 * With no width and no height the surface draws nothing, so requests made before the first paint
 * do no harm.
 */
const NOWHERE: ChainViewport = { offsetX: 0, scrollTop: 0, sideViewportWidth: 0, viewportHeight: 0 };

/** Draws a chain's table, at most once a frame, and turns clicks and keys on it into actions. */
export class ChainCanvas {
  /**
   * The surface tells a new picture by the identity of this object. A change needs a new object;
   * fields altered in place would leave the old figures standing.
   */
  viewport = NOWHERE;
  /** The first row that the user sees; the canvas begins a little above it. */
  #firstRow = 0;
  readonly #surface: ChainSurface;
  /**
   * One abort removes every listener that the constructor puts on the canvas.
   */
  readonly #end = new AbortController();
  readonly #stopWatchingRatio: () => void;
  readonly #canvas: HTMLCanvasElement;
  readonly #actions: ChainActions;
  #table: ChainTable;
  /**
   * Set while a drawing is waiting, and undefined otherwise.
   */
  #frame: number | undefined;
  #hovered: ChainHit | null = null;
  /**
   * The last move, kept so that its place can be looked up again when the table slides beneath it;
   * null once the pointer has left.
   */
  #pointer: PointerEvent | null = null;
  #rest: ReturnType<typeof setTimeout> | undefined;
  /**
   * When another strike came under the resting pointer, and whether the pointer has moved since. A new canvas often
   * stands in the place of another month's.
   */
  #slippedAt = performance.now();
  #isPointedAt = true;
  readonly #cursor = new ChainCursor();
  #selected: ChainMarks['selected'] = null;
  #sweep: RowSweep | undefined;

  /** The canvas with the figures takes the pointer and the keys; the other one lies under it. */
  constructor(
    canvas: HTMLCanvasElement,
    ground: HTMLCanvasElement,
    table: ChainTable,
    actions: ChainActions,
  ) {
    this.#canvas = canvas;
    this.#surface = new ChainSurface(ground, canvas);
    this.#table = table;
    this.#actions = actions;
    this.#stopWatchingRatio = watchPixelRatio(canvas, () => this.requestDrawing());
    const { signal } = this.#end;
    canvas.addEventListener(
      'pointermove',
      (event) => {
        this.#isPointedAt = true;
        this.#point(event);
      },
      { signal },
    );
    canvas.addEventListener('pointerleave', () => this.#point(null), { signal });
    canvas.addEventListener(
      'click',
      (event) => {
        // A click is stray while the pointer hasn't moved since another strike slid under it, and
        // for REACTION_MS after the slide even if it has: the user aimed at the old strike. On a
        // new canvas the time counts from its creation.
        const isStray = !this.#isPointedAt || performance.now() - this.#slippedAt < REACTION_MS;
        if (!isStray && !isSecondHalf(event)) this.#click(this.#hitAt(event));
      },
      { signal },
    );
    canvas.addEventListener('contextmenu', (event) => this.#openMenu(event), { signal });
    canvas.addEventListener('keydown', (event) => this.#press(event), { signal });
  }

  dispose(): void {
    this.#end.abort();
    clearTimeout(this.#rest);
    this.#stopWatchingRatio();
    if (this.#frame !== undefined) frameClock.cancel(this.#frame);
    this.#frame = undefined;
  }

  readonly requestDrawing = (): void => {
    // A request that is already waiting is kept, so several changes before the next frame share
    // one drawing.
    this.#frame ??= frameClock.request(() => this.#draw());
  };

  setTable(table: ChainTable): void {
    const before = this.#table;
    // Has to be read before the new table is stored, because the lookup goes through the current
    // rows. The same rows array can't have moved a strike, so nothing is looked up then.
    const strike = before.rows === table.rows ? undefined : this.#strikeUnderPointer();
    this.#table = table;
    if (
      before.rows !== table.rows ||
      before.callColumns !== table.callColumns ||
      before.putColumns !== table.putColumns
    ) {
      // The old hit's indexes may mean another cell in the new rows or columns.
      this.#hover(null);
      this.#cursor.follow(before, table);
      // If the pointer rests on strike 3100 and the new rows put 3150 there, clicks are held back.
      // Without a strike under the pointer before, there is nothing to mistake.
      if (strike !== undefined && strike !== this.#strikeUnderPointer()) {
        this.#slippedAt = performance.now();
        this.#isPointedAt = false;
      }
    }
    // The surface skips a row whose index and quote are unchanged, so without this new columns or
    // decimals would not reach the canvas.
    this.#surface.rewrite();
    this.#draw();
  }

  /** The theme has other colours now. */
  repaint(isDark: boolean): void {
    this.#surface.isDark = isDark;
    this.#surface.rewrite();
    this.requestDrawing();
  }

  /** The table has been scrolled a little. */
  align({ firstRow, scroller }: TableView): void {
    this.#firstRow = firstRow;
    this.#surface.scroller = scroller;
    this.#surface.align();
    this.#moveAway();
  }

  paint(viewport: ChainViewport, { firstRow, scroller }: TableView): void {
    this.#firstRow = firstRow;
    this.#surface.scroller = scroller;
    const names = Object.keys(viewport) as (keyof ChainViewport)[];
    // Compared field by field, so an equal viewport in a new object doesn't count as a move.
    if (names.some((name) => viewport[name] !== this.viewport[name])) this.#moveAway();
    this.viewport = viewport;
    this.#draw();
  }

  #draw(): void {
    // A direct call takes the place of the waiting frame. The field is emptied before the drawing,
    // so that the request below can book the next one.
    if (this.#frame !== undefined) frameClock.cancel(this.#frame);
    this.#frame = undefined;
    const marks = {
      hovered: this.#hovered,
      selected: this.#selected,
      active: this.#cursor.shown,
    };
    // While a flash or a sweep is moving, each drawing asks for the next. Once the surface reports
    // rest, the chain of frames ends and the sweep is dropped.
    if (this.#surface.draw(this.#table, this.viewport, marks, this.#sweep)) this.requestDrawing();
    else this.#sweep = undefined;
  }

  #hitAt(event: MouseEvent): ChainHit | null {
    const columnCount = this.#table.callColumns.length;
    const hit = getCanvasOptionChainHit({ ...this.viewport, ...pointIn(this.#canvas, event), columnCount });
    // The underlying's row and the space below the last row count as nothing.
    return hit && optionRowAt(this.#table, hit.rowIndex) ? hit : null;
  }

  #strikeUnderPointer(): number | undefined {
    const hit = this.#pointer && this.#hitAt(this.#pointer);
    return hit ? optionRowAt(this.#table, hit.rowIndex)?.strike : undefined;
  }

  #activationOf(hit: ChainHit | null): ChainActivation | undefined {
    if (hit?.kind !== 'option') return undefined;
    const table = this.#table;
    return resolveCanvasOptionChainActivation({
      hit,
      columns: columnsOf(table, hit.optionType),
      item: table.rows[hit.rowIndex],
      quote: quoteAt(table, table.source.getSnapshot(), hit),
    });
  }

  #point(event: PointerEvent | null): void {
    this.#pointer = event;
    this.#hover(event && this.#hitAt(event));
  }

  /** Another cell lies under a resting pointer now: what is said of the old one ends, and the new one is named. */
  #moveAway(): void {
    this.#actions.pointAt(null);
    // Each step of a scroll starts the wait afresh, so the new cell is looked up only after the
    // last one.
    clearTimeout(this.#rest);
    if (!this.#pointer) return;
    this.#rest = setTimeout(() => {
      // The host has already been told null, so even the same cell must be named again. Without
      // this reset the comparison in #hover would end the call early.
      this.#hover(null);
      this.#point(this.#pointer);
    }, REST_MS);
  }

  #hover(hit: ChainHit | null): void {
    if (sameHit(hit, this.#hovered)) return;
    this.#hovered = hit;
    // Only a bid or ask with a tradable price shows the hand and is passed to the host; other
    // cells pass null.
    const isLeg = this.#activationOf(hit)?.type === 'toggle-option';
    this.#canvas.style.cursor = isLeg ? 'pointer' : 'default';
    this.#actions.pointAt(isLeg ? hit : null);
    this.requestDrawing();
  }

  #activate(hit: ChainHit | null): void {
    const row = hit && optionRowAt(this.#table, hit.rowIndex);
    // A strike cell has no activation, so a click leads to one of the two actions at most.
    if (hit?.kind === 'strike' && row) this.#actions.focusStrike(row.strike);
    const activation = this.#activationOf(hit);
    if (activation) this.#actions.activate(activation);
  }

  #click(hit: ChainHit | null): void {
    this.#cursor.click(hit);
    const row = hit && optionRowAt(this.#table, hit.rowIndex);
    if (hit && row) {
      // Kept by strike and not by row index, so the mark stays with its strike when rows are added
      // or removed.
      this.#selected = { strike: row.strike, optionType: hit.kind === 'option' ? hit.optionType : '' };
    }
    this.#activate(hit);
    const column =
      hit?.kind === 'option' && hit.columnIndex !== null
        ? columnsOf(this.#table, hit.optionType)[hit.columnIndex]
        : undefined;
    // A gap between columns has no column and still starts a sweep; only bid and ask don't.
    if (hit?.kind === 'option' && column?.key !== 'bid' && column?.key !== 'ask') {
      const { optionType, rowIndex } = hit;
      this.#sweep = { optionType, rowIndex, startedAt: performance.now() };
    }
    this.requestDrawing();
  }

  #openMenu(event: MouseEvent): void {
    const series = resolveCanvasOptionChainTimeSeries({ ...this.#table, hit: this.#hitAt(event) });
    // The platform's menu is held back only when a price was hit and the host did open the series.
    if (series && this.#actions.openTimeSeries(series.strike, series.optionType)) event.preventDefault();
  }

  #press(event: KeyboardEvent): void {
    // With a modifier the key belongs to the desk: Shift+Enter sends the ticket.
    if (event.shiftKey || event.altKey || event.ctrlKey || event.metaKey) return;
    const table = this.#table;
    const result = this.#cursor.press(event.key, table, this.#firstRow);
    const { shown } = this.#cursor;
    // A key that the cursor doesn't use keeps its usual effect in the browser.
    if (!result || !shown) return;
    event.preventDefault();
    if (result === 'acts') {
      // A held key picks one price.
      if (!event.repeat) this.#activate(shown);
    } else {
      // Written only when a key shows a cell, so it gives the quote of that moment.
      this.#canvas.ariaLabel = describeHit(table, table.source.getSnapshot(), shown);
      this.#actions.revealRow(shown.rowIndex);
    }
    this.requestDrawing();
  }
}
