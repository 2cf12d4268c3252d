import type { ReactNode } from 'react';
import { type ExternalToast, toast as sonner } from 'sonner';
import { LoadingRing } from './LoadingRing';
import { createToastQueue, type ToastOptions, type ToastType } from './toast-queue';

function show(type: ToastType, message: ReactNode, options: ExternalToast): void {
  if (type === 'loading') {
    // Its own loading notice could not be closed, and would keep its place if the result never came.
    const duration = options.duration ?? Number.POSITIVE_INFINITY;
    sonner.message(message, { ...options, icon: options.icon ?? <LoadingRing />, duration });
  } else {
    sonner[type === 'normal' ? 'message' : type](message, options);
  }
}

const { enqueueToast, dismissQueuedToast } = createToastQueue({ show, dismiss: (id) => sonner.dismiss(id) });

const queue = (type: ToastType) => (message: ReactNode, options?: ToastOptions) =>
  enqueueToast(type, message, options);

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
