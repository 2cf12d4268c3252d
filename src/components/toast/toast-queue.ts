import type { ReactNode } from 'react';
import type { ExternalToast } from 'sonner';

export type ToastType = 'normal' | 'success' | 'info' | 'warning' | 'error' | 'loading';
export type ToastOptions = Omit<ExternalToast, 'id'> & {
  id?: string;
  /** Only takes the place of the notice of this id, if that is still there. */
  corrects?: boolean;
  /**
   * For one that is told again and again, and doesn't wait for a place: all that it says while another waits to be
   * closed. Together they would lie over the page, and a click meant for that would close the other one unread.
   */
  short?: string;
};
type ToastEntry = { id: string; type: ToastType; message: ReactNode; options: ToastOptions };

/** `waiting`: how many others come once the user has closed this one. */
export type ShownOptions = ExternalToast & { waiting: number };

/** What draws and times the notices. */
export type ToastLibrary = {
  show: (type: ToastType, message: ReactNode, options: ShownOptions) => unknown;
  dismiss: (id?: string) => unknown;
};

export const MAX_ACTIVE_TOASTS = 3;
const TOGETHER_MS = 1000;

/** An update replaces a notice, so what its predecessor had set must not shine through. */
const NOTHING_KEPT: ExternalToast = {
  action: undefined,
  cancel: undefined,
  className: undefined,
  description: undefined,
  duration: undefined,
  icon: undefined,
};

/** A refusal, or an order that may stand or not. */
const URGENT: ReadonlySet<ToastType | undefined> = new Set(['error', 'warning'] as const);
/** What a failure need not wait for: a refused order must not look like a sent one behind the fills of the last. */
const GIVES_WAY: ReadonlySet<ToastType> = new Set(['normal', 'success', 'info']);

const errorsFirst = (one: ToastEntry, other: ToastEntry) =>
  Number(other.type === 'error') - Number(one.type === 'error');

/**
 * Shows at most three notices at once and lets the others wait in the order in which they came, failures first. Of those
 * that stand until the user closes them it shows one: two would lie over the buttons that send orders. So would one
 * beside a refused order, which is told in many lines: it waits until that has gone.
 */
export function createToastQueue(library: ToastLibrary) {
  const activeToasts = new Map<string, ToastEntry>();
  let pendingToasts: ToastEntry[] = [];
  /** Those that stand until they are closed: errors first, then the newest. Only the first is on the screen. */
  let standingToasts: readonly ToastEntry[] = [];
  let standingSince = 0;
  let lastId = 0;

  /**
   * A notice that has closed fades away for a moment, and the library would let a new one of the same id fade
   * with it, unseen. So an id that comes back goes by a new name.
   */
  const timesClosed = new Map<string, number>();
  const nameOnScreen = (id: string) => (timesClosed.has(id) ? `${id}~${timesClosed.get(id)}` : id);

  const isStanding = ({ options }: ToastEntry) => options.duration === Number.POSITIVE_INFINITY;
  const isToldAgain = ({ options }: ToastEntry) => options.short !== undefined;
  /** What stands until the user closes it takes no place from the others, nor does what is told again and again. */
  const takesPlace = (entry: ToastEntry) => !isStanding(entry) && !isToldAgain(entry);
  const isShortFailure = (entry: ToastEntry) => URGENT.has(entry.type) && !isStanding(entry);
  const isFull = () => [...activeToasts.values()].filter(takesPlace).length >= MAX_ACTIVE_TOASTS;

  const createToastId = () => `workspace-toast-${++lastId}`;

  function forget(id: string): boolean {
    timesClosed.set(id, (timesClosed.get(id) ?? 0) + 1);
    return activeToasts.delete(id);
  }

  function releaseToast(id: string, name: string): void {
    if (nameOnScreen(id) !== name) return;
    const closed = activeToasts.get(id);
    standingToasts = standingToasts.filter((standing) => standing !== closed);
    if (forget(id)) drainToastQueue();
  }

  function takeAway(id: string): unknown {
    const name = nameOnScreen(id);
    return library.dismiss(forget(id) ? name : id);
  }

  function showQueuedToast(entry: ToastEntry): void {
    const { id, type, message, options } = entry;
    const name = nameOnScreen(id);
    const isShort = isToldAgain(entry) && standingToasts.length > 0;
    const [standing] = standingToasts;
    if (standing && isShortFailure(entry) && activeToasts.has(standing.id)) takeAway(standing.id);
    const closing =
      (callback: ExternalToast['onDismiss']): ExternalToast['onDismiss'] =>
      (toast) => {
        try {
          callback?.(toast);
        } finally {
          releaseToast(id, name);
        }
      };
    try {
      library.show(type, isShort ? options.short : message, {
        ...NOTHING_KEPT,
        ...options,
        ...(isShort && { description: undefined }),
        id: name,
        onAutoClose: closing(options.onAutoClose),
        onDismiss: closing(options.onDismiss),
        waiting: isStanding(entry) ? standingToasts.length - 1 : 0,
      });
    } catch (error) {
      releaseToast(id, name);
      throw error;
    }
  }

  /** `isUrgent`: a new error, which must not wait for another one to go. */
  function showStanding(isUrgent = false): void {
    const [first] = standingToasts;
    if (!first) return;
    // It may only have to say that fewer others wait.
    if (!activeToasts.has(first.id)) {
      if (!isUrgent && [...activeToasts.values(), ...pendingToasts].some(isShortFailure)) return;
      standingSince = performance.now();
    }
    activeToasts.set(first.id, first);
    showQueuedToast(first);
  }

  function queueStanding(entry: ToastEntry, corrects: boolean): void {
    const [shown] = standingToasts;
    const others = standingToasts.filter(({ id }) => id !== entry.id);
    // Of several that come together the first one stays: their coming and going would lie over the buttons.
    const comesNext = others[0] === shown && performance.now() - standingSince < TOGETHER_MS;
    // What is corrected is no news, and keeps its place.
    const before = corrects ? standingToasts.findIndex(({ id }) => id === entry.id) : -1;
    const place = before >= 0 ? before : Number(comesNext);
    standingToasts = others.toSpliced(place, 0, entry).sort(errorsFirst);
    for (const { id } of standingToasts.slice(1)) if (activeToasts.has(id)) takeAway(id);
    showStanding(!corrects && entry.type === 'error');
    // The fill that has brought the warning is told before it.
    const news = !shown && [...activeToasts.values()].find(isToldAgain);
    if (news) showQueuedToast(news);
  }

  /** Yields whether it waited for another one to be closed. */
  function stopStanding(id: string): boolean {
    const others = standingToasts.filter((standing) => standing.id !== id);
    const hasWaited = others.length < standingToasts.length && !activeToasts.has(id);
    standingToasts = others;
    if (hasWaited) showStanding();
    return hasWaited;
  }

  function drainToastQueue(): void {
    if (standingToasts[0] && !activeToasts.has(standingToasts[0].id)) showStanding();
    while (!isFull()) {
      const next = pendingToasts.shift();
      if (!next) return;
      activeToasts.set(next.id, next);
      showQueuedToast(next);
    }
  }

  /** On a full screen the oldest good news makes room. */
  function queueFailure(failure: ToastEntry): void {
    const waiting = pendingToasts.filter(({ id }) => id !== failure.id);
    const isFailure = ({ type }: ToastEntry) => URGENT.has(type);
    pendingToasts = [
      ...waiting.filter(isFailure),
      failure,
      ...waiting.filter((pending) => !isFailure(pending)),
    ];
    const seen = isFull()
      ? [...activeToasts.values()].find((entry) => takesPlace(entry) && GIVES_WAY.has(entry.type))
      : undefined;
    if (seen) dismissQueuedToast(seen.id);
    else drainToastQueue();
  }

  function enqueueToast(
    type: ToastType,
    message: ReactNode,
    { corrects = false, ...options }: ToastOptions = {},
  ): string {
    const id = options.id ?? createToastId();
    const entry: ToastEntry = { id, type, message, options: { ...options, id } };
    const before =
      activeToasts.get(id) ?? [...pendingToasts, ...standingToasts].find((waiting) => waiting.id === id);
    if (corrects && !before) return id;
    // A warning that waits to be read needs no good end.
    if (!isStanding(entry) && stopStanding(id) && corrects && GIVES_WAY.has(type)) return id;
    const isNewFailure = URGENT.has(type) && !URGENT.has(before?.type);
    // Shown after the failure, good news would read as if the refused order had gone well in the end.
    if (isNewFailure) pendingToasts = pendingToasts.filter((pending) => pending.type !== 'success');
    const waiting = pendingToasts.findIndex((pending) => pending.id === id);

    if (isStanding(entry)) {
      queueStanding(entry, corrects);
    } else if (activeToasts.has(id) || !takesPlace(entry)) {
      activeToasts.set(id, entry);
      showQueuedToast(entry);
      // It may have stood until now, with others behind it.
      drainToastQueue();
    } else if (isNewFailure) {
      queueFailure(entry);
    } else if (waiting >= 0) {
      pendingToasts[waiting] = entry;
    } else {
      pendingToasts.push(entry);
      drainToastQueue();
    }
    return id;
  }

  function dismissQueuedToast(id?: string): unknown {
    if (id === undefined) {
      pendingToasts = [];
      standingToasts = [];
      for (const active of [...activeToasts.keys()]) forget(active);
      return library.dismiss();
    }
    if (pendingToasts.some((pending) => pending.id === id)) {
      pendingToasts = pendingToasts.filter((pending) => pending.id !== id);
      return id;
    }
    if (stopStanding(id)) return id;
    const answer = takeAway(id);
    drainToastQueue();
    return answer;
  }

  return { enqueueToast, dismissQueuedToast };
}
