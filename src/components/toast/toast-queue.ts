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

/** What draws and times the notices. */
export type ToastLibrary = {
  show: (type: ToastType, message: ReactNode, options: ExternalToast) => unknown;
  dismiss: (id?: string) => unknown;
};

export const MAX_ACTIVE_TOASTS = 3;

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

/** Shows at most three notices at once and lets the others wait in the order in which they came, failures first. */
export function createToastQueue(library: ToastLibrary) {
  const activeToasts = new Map<string, ToastEntry>();
  let pendingToasts: ToastEntry[] = [];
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
  const isFull = () => [...activeToasts.values()].filter(takesPlace).length >= MAX_ACTIVE_TOASTS;

  const createToastId = () => `workspace-toast-${++lastId}`;

  function forget(id: string): boolean {
    timesClosed.set(id, (timesClosed.get(id) ?? 0) + 1);
    return activeToasts.delete(id);
  }

  function releaseToast(id: string, name: string): void {
    if (nameOnScreen(id) === name && forget(id)) drainToastQueue();
  }

  function showQueuedToast(entry: ToastEntry): void {
    const { id, type, message, options } = entry;
    const name = nameOnScreen(id);
    const isShort = isToldAgain(entry) && [...activeToasts.values()].some(isStanding);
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
      });
    } catch (error) {
      releaseToast(id, name);
      throw error;
    }
  }

  function drainToastQueue(): void {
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
    const before = activeToasts.get(id) ?? pendingToasts.find((pending) => pending.id === id);
    if (corrects && !before) return id;
    const isNewFailure = URGENT.has(type) && !URGENT.has(before?.type);
    // Shown after the failure, good news would read as if the refused order had gone well in the end.
    if (isNewFailure) pendingToasts = pendingToasts.filter((pending) => pending.type !== 'success');
    const waiting = pendingToasts.findIndex((pending) => pending.id === id);

    if (activeToasts.has(id) || !takesPlace(entry)) {
      activeToasts.set(id, entry);
      showQueuedToast(entry);
      // The fill that has brought the warning is told before it.
      const news = isStanding(entry) && !before && [...activeToasts.values()].find(isToldAgain);
      if (news) showQueuedToast(news);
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
      for (const active of [...activeToasts.keys()]) forget(active);
      return library.dismiss();
    }
    if (pendingToasts.some((pending) => pending.id === id)) {
      pendingToasts = pendingToasts.filter((pending) => pending.id !== id);
      return id;
    }
    const name = nameOnScreen(id);
    if (!forget(id)) return library.dismiss(id);
    const answer = library.dismiss(name);
    drainToastQueue();
    return answer;
  }

  return { enqueueToast, dismissQueuedToast };
}
