import type { ReactNode } from 'react';
import { type ExternalToast, toast as sonner } from 'sonner';
import { createToastQueue, type ToastOptions, type ToastType } from './toast-queue';

const { enqueueToast, dismissQueuedToast } = createToastQueue({
  show: (type, message, options: ExternalToast) =>
    type === 'normal' ? sonner(message, options) : sonner[type](message, options),
  dismiss: (id) => sonner.dismiss(id),
});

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
