import type { ReactNode } from 'react';
import { type ExternalToast, toast as sonner } from 'sonner';
import { cn } from '@/ui/cn';
import { showWholeWindow } from '@/ui/full-screen';
import { LoadingRing } from './LoadingRing';
import { afterSeenFor } from './notice-clock';
import { LASTING } from './Toaster';
import { createToastQueue, type ShownOptions, type ToastOptions, type ToastType } from './toast-queue';

export const SHOWN_MS = 5000;

/** What stops the clocks of the notices on the screen. */
const clocks = new Map<ExternalToast['id'], () => void>();

function stopClock(id: ExternalToast['id']): void {
  clocks.get(id)?.();
  clocks.delete(id);
}

/**
 * The library would stop its own clock under a resting pointer, and a notice would lie over the buttons below it for as
 * long. So it is told to wait for ever.
 */
function show(type: ToastType, message: ReactNode, { waiting, ...options }: ShownOptions): void {
  // A loading notice stands until its result takes its place.
  const { id = '', duration = type === 'loading' ? Number.POSITIVE_INFINITY : SHOWN_MS } = options;
  const isLasting = type !== 'loading' && !Number.isFinite(duration);
  let hasRunOut = false;
  const shown: ExternalToast = {
    ...options,
    duration: Number.POSITIVE_INFINITY,
    className: cn(options.className, isLasting && LASTING),
    onDismiss: (notice) => {
      stopClock(id);
      if (!hasRunOut) options.onDismiss?.(notice);
    },
  };
  stopClock(id);
  if (Number.isFinite(duration))
    clocks.set(
      id,
      afterSeenFor(duration, () => {
        hasRunOut = true;
        sonner.dismiss(id);
        // It goes a few frames later, and would take along what came under its name until then.
        options.onAutoClose?.({ ...shown, id });
      }),
    );

  if (type === 'loading') {
    // The library's own could not be closed, and would keep its place if the result never came.
    sonner.message(message, { ...shown, icon: options.icon ?? <LoadingRing /> });
  } else {
    const title = waiting > 0 ? nameOthers(message, waiting) : message;
    sonner[type === 'normal' ? 'message' : type](title, shown);
  }
}

/** They come one by one, as each wants to be read. */
const nameOthers = (message: ReactNode, waiting: number) => (
  <>
    {message}
    <span className="ml-2 text-xs font-normal text-muted-foreground">关闭后还有 {waiting} 条</span>
  </>
);

/** The library draws a notice by a timer. A dismissal that is quicker finds none, and the notice would stay for good. */
function dismiss(id?: string): unknown {
  if (id === undefined) return sonner.dismiss();
  setTimeout(() => sonner.dismiss(id));
  return id;
}

const { enqueueToast, dismissQueuedToast } = createToastQueue({ show, dismiss });

const queue = (type: ToastType) => (message: ReactNode, options?: ToastOptions) => {
  // What waits for the user to close it wants to be read. When it has been corrected, or another one closed, it is known.
  if (options?.duration === Number.POSITIVE_INFINITY && !options.corrects) showWholeWindow();
  return enqueueToast(type, message, options);
};

/**
 * Shows a short notice and returns its id. A second notice with the id of an earlier one takes its place, as
 * when a progress notice turns into a result.
 */
export const toast = Object.assign(queue('normal'), {
  message: queue('normal'),
  success: queue('success'),
  info: queue('info'),
  warning: queue('warning'),
  error: queue('error'),
  loading: queue('loading'),
  dismiss: dismissQueuedToast,
  custom: sonner.custom,
  promise: sonner.promise,
  getHistory: sonner.getHistory,
  getToasts: sonner.getToasts,
});
