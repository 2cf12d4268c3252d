import { useSyncExternalStore } from 'react';
import { Listeners } from '@/shared-core/listeners';
import { isComposing } from '@/ui/composition';
import { DIALOGS } from '@/ui/dialogs';
import { elementBeside } from '@/ui/page-scale';
import { followFocus, isMeantForLast, OPENED_BY_USER } from './unread-question';

/** What can take another's place under a pointer. */
const ROWS = 'tr, li, [role="row"], [data-chart-label], [data-slot="spread-tile"], [data-moving-row]';
/** What comes over the page and uncovers it. */
const NOTICE = '[data-sonner-toast]';
const LAYERS = `${DIALOGS}, ${NOTICE}`;
/** Of a dialog that darkens the window, most of what lies over the page. */
const COVERS = `${LAYERS}, .modal-backdrop`;

/** Nobody stops a finger that is already on its way. */
export const REACTION_MS = 300;
/** A page goes on scrolling for a while after the wheel or the key. */
const SCROLLING_MS = 400;
/** No hand rests quite: within so many pixels the pointer may have found the thing, or the thing the pointer. */
const TREMBLE_PX = 8;
const SCROLL_KEYS = /^(Arrow|Page|Home|End|Tab)/;

const closest = (target: EventTarget | null, selector: string): Element | null =>
  target instanceof Element ? target.closest(selector) : null;

/**
 * A click counts only for what the user has pointed at. What has come under a resting pointer, because a list has moved
 * on or something above it has gone, takes no click until the pointer has moved, and none at once.
 */
class PointedThing {
  #thing: Element | null = null;
  #place = { x: Number.NaN, y: Number.NaN };
  #scrolledAt = Number.NEGATIVE_INFINITY;
  #turnedAt = Number.NEGATIVE_INFINITY;
  #cameAt = Number.NEGATIVE_INFINITY;
  #isPointedAt = true;
  #target: EventTarget | null = null;
  /** What a dialog or notice has come over while the user pointed at it. */
  #covered: { readonly target: EventTarget | null; readonly x: number; readonly y: number } | null = null;
  /** The pointer has closed a notice and rested there since: the next one comes with its × in the same place. */
  #isClosingNotices = false;

  /** The browser tells of a new element under the pointer whichever of the two has moved. */
  enter(event: PointerEvent): void {
    const { target, screenX: x, screenY: y } = event;
    const thing = closest(target, `${ROWS}, ${LAYERS}`);
    const last = this.#target;
    this.#target = target;
    const [dx, dy] = [x - this.#place.x, y - this.#place.y];
    const hasComeTo = () =>
      thing !== this.#thing &&
      Math.hypot(dx, dy) <= TREMBLE_PX &&
      closest(elementBeside(event, { x: -dx, y: -dy }), `${ROWS}, ${LAYERS}`) === thing;
    const isResting = (dx === 0 && dy === 0) || hasComeTo();
    // Within a row one button is as strange as the next; elsewhere the pointer was moved to this very element.
    if (thing === this.#thing && (isResting || thing?.matches(ROWS))) return;
    this.#thing = thing;
    const isCovered = closest(target, COVERS) !== null;
    if (isCovered && !closest(last, COVERS)) {
      this.#covered = isResting && this.#isPointedAt ? { target: last, x, y } : null;
    }
    const isBack = !isCovered && this.#covered?.target === target && this.#isNear(this.#covered, x, y);
    // From now on another row may take its place.
    if (!isCovered && thing) this.#covered = null;
    const now = performance.now();
    const isWanted = now - this.#scrolledAt < SCROLLING_MS || closest(target, OPENED_BY_USER) !== null;
    const hasSlipped = isResting && !isWanted;
    this.#cameAt = hasSlipped ? now : Number.NEGATIVE_INFINITY;
    const isNextNotice = this.#isClosingNotices && closest(target, NOTICE) !== null;
    // Whoever has turned to another product need not move the pointer, but must have seen what lies there now.
    this.#isPointedAt = !hasSlipped || isBack || isNextNotice || now - this.#turnedAt < SCROLLING_MS;
  }

  #isNear(place: { readonly x: number; readonly y: number }, x: number, y: number): boolean {
    return Math.hypot(x - place.x, y - place.y) <= TREMBLE_PX;
  }

  move({ screenX: x, screenY: y }: PointerEvent): void {
    this.#place = { x, y };
    this.#isPointedAt = true;
    this.#isClosingNotices = false;
    if (this.#covered && !this.#isNear(this.#covered, x, y)) this.#covered = null;
  }

  noteScrolling(): void {
    this.#scrolledAt = performance.now();
  }

  noteTurning(): void {
    this.#turnedAt = performance.now();
  }

  isStray(event: PointerEvent): boolean {
    this.enter(event);
    const isStray = !this.#isPointedAt || performance.now() - this.#cameAt < REACTION_MS;
    if (!isStray) this.#isClosingNotices = closest(event.target, `${NOTICE} [data-close-button]`) !== null;
    return isStray;
  }
}

/** Keeps clicks from what has slipped under the pointer, and keys from buttons that nobody has seen. */
export function refuseStrayInput(target: Window = window): void {
  const pointed = new PointedThing();
  let isStray = false;
  const refuse = (event: Event) => {
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  const listen = <Type extends keyof WindowEventMap>(
    type: Type,
    listener: (event: WindowEventMap[Type]) => void,
  ) => target.addEventListener(type, listener, { capture: true, passive: type === 'wheel' });

  listen('pointerover', (event) => event.pointerType !== 'touch' && pointed.enter(event));
  listen('pointermove', (event) => pointed.move(event));
  listen('wheel', () => pointed.noteScrolling());
  listen('pointerdown', (event) => {
    isStray = event.button === 0 && event.pointerType !== 'touch' && pointed.isStray(event);
    if (isStray) refuse(event);
  });
  for (const type of ['mousedown', 'click', 'dblclick'] as const) {
    // A key's click has no count, and nothing to do with the pointer.
    listen(type, (event) => isStray && event.button === 0 && event.detail > 0 && refuse(event));
  }

  // With Shift, Enter sends a ticket. Where there is none it must not press the button that has the focus: 全平, say.
  listen('click', (event) => {
    if (event.detail === 0 && event.shiftKey && closest(event.target, 'button')) refuse(event);
  });
  listen('focusin', followFocus);
  listen('keydown', (event) => {
    // With Alt the arrows turn to another product.
    if (SCROLL_KEYS.test(event.key)) event.altKey ? pointed.noteTurning() : pointed.noteScrolling();
    if ((event.key !== 'Enter' && event.key !== ' ') || isComposing(event)) return;
    // A key that is held down would press one button after the other.
    if ((event.repeat && closest(event.target, 'button')) || isMeantForLast(event)) refuse(event);
  });
  listen('pointerover', ({ target: element }) => noteRowButton(closest(element, 'tr button') !== null));
}

let isOnRowButton = false;
const listeners = new Listeners<void>();

function noteRowButton(isThere: boolean): void {
  if (isThere === isOnRowButton) return;
  isOnRowButton = isThere;
  listeners.notify();
}

const subscribe = (listener: () => void): (() => void) => listeners.add(listener);

/** Whether the user is about to press a button of some table's row. */
export const usePointerOnRowButton = (): boolean => useSyncExternalStore(subscribe, () => isOnRowButton);
