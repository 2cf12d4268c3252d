import type { CSSProperties } from 'react';
import type { ToasterProps } from 'sonner';
import { Toaster } from './Toaster';
import { SHOWN_MS } from './toast';

const LOOKS = {
  '--width': '380px',
  '--border-radius': '8px',
  '--normal-border': 'color-mix(in srgb, var(--border) 82%, transparent)',
} as CSSProperties;

const TOAST_OPTIONS: ToasterProps['toastOptions'] = {
  closeButtonAriaLabel: '关闭通知',
  classNames: {
    toast:
      'items-start! gap-2.5! px-3! py-2.5! pr-10! font-sans! shadow-float! data-[removed=true]:pointer-events-none',
    title: 'text-sm! font-semibold! wrap-anywhere',
    description: 'text-xs! text-muted-foreground! wrap-anywhere',
    icon: 'mx-0! mt-0.5! size-4! text-muted-foreground',
    success: '[&_[data-icon]]:text-primary-ink',
    warning: '[&_[data-icon]]:text-(--zent-notice-warning)',
    error: '[&_[data-icon]]:text-(--zent-notice-error)',
    closeButton:
      'top-1/2! right-2! left-auto! size-6! -translate-y-1/2! transform-none! rounded-md! border-0! bg-transparent! text-muted-foreground! hover:bg-accent! hover:text-foreground!',
  },
};

/** The one place for notices of a window. `visibleToasts` leaves room for those that don't queue. */
export function TarvikToaster() {
  return (
    <Toaster
      position="top-right"
      offset={{ top: 16 }}
      gap={4}
      visibleToasts={9}
      duration={SHOWN_MS}
      closeButton
      expand
      richColors={false}
      style={LOOKS}
      toastOptions={TOAST_OPTIONS}
    />
  );
}
