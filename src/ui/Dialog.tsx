/*
 * Wraps Radix's dialog parts in the app's look and refines how a dialog closes. DialogContent
 * brings its own portal and backdrop, so callers put it straight into Dialog. On opening it notes
 * the time and who had the focus; a press outside is checked against that time, and closing hands
 * the focus back along the noted path. The smaller parts add classes and a data-slot and pass
 * their other props on.
 */
import { XIcon } from 'lucide-react';
import { Dialog as DialogPrimitive } from 'radix-ui';
import { type ComponentProps, useRef } from 'react';
import { Button } from './Button';
import { cn } from './cn';
import { escapeUnlessComposing } from './composition';
import { DOUBLE_CLICK_MS } from './double-click';
import { FocusReturn, useFocusReturn } from './FocusReturn';
import { useLayerStyle } from './ScaledPage';
import { modalBackdrop, modalSurface } from './surface';

export const Dialog = DialogPrimitive.Root;
export const DialogTrigger = DialogPrimitive.Trigger;
export const DialogPortal = DialogPrimitive.Portal;
export const DialogClose = DialogPrimitive.Close;

function DialogOverlay({ className, ...props }: ComponentProps<typeof DialogPrimitive.Overlay>) {
  return (
    <DialogPrimitive.Overlay data-slot="dialog-overlay" className={cn(modalBackdrop, className)} {...props} />
  );
}

type DialogContentProps = ComponentProps<typeof DialogPrimitive.Content> & {
  showCloseButton?: boolean;
  overlayClassName?: string;
};

/**
 * The handlers are taken out of props because the spread at the end would otherwise replace the
 * wrapped ones. What stays in props, such as onInteractOutside, reaches Radix as it is.
 */
export function DialogContent({
  className,
  overlayClassName,
  children,
  showCloseButton = true,
  onEscapeKeyDown,
  onCloseAutoFocus,
  onOpenAutoFocus,
  onPointerDownOutside,
  style,
  ...props
}: DialogContentProps) {
  const layer = useLayerStyle(style);
  // FocusReturn, drawn inside the content, fills focus.path, and giveBack reads it on closing. The
  // caller's onCloseAutoFocus runs first and can keep the focus from moving by preventing the
  // default.
  const focus = useFocusReturn(onCloseAutoFocus);
  // A ref, as noting the time needs no redraw and the value must last until the press outside.
  const openedAt = useRef(0);
  return (
    <DialogPortal>
      <DialogOverlay className={overlayClassName} />
      <DialogPrimitive.Content
        data-slot="dialog-content"
        className={cn(modalSurface, className)}
        style={layer}
        onCloseAutoFocus={focus.giveBack}
        onEscapeKeyDown={escapeUnlessComposing(onEscapeKeyDown)}
        onOpenAutoFocus={(event) => {
          openedAt.current = performance.now();
          onOpenAutoFocus?.(event);
        }}
        // The second half of a double click must not close what the first has opened.
        onPointerDownOutside={(event) => {
          // The caller's handler runs in either case: it can keep the dialog open for longer, but
          // can't undo this preventDefault.
          if (performance.now() - openedAt.current < DOUBLE_CLICK_MS) event.preventDefault();
          onPointerDownOutside?.(event);
        }}
        {...props}
      >
        <FocusReturn path={focus.path} />
        {children}
        {showCloseButton && (
          <DialogPrimitive.Close asChild>
            <Button variant="ghost" size="icon-xs" aria-label="Close" className="absolute top-2.5 right-2.5">
              <XIcon className="text-muted-foreground" />
            </Button>
          </DialogPrimitive.Close>
        )}
      </DialogPrimitive.Content>
    </DialogPortal>
  );
}

/**
 * The padding on the right keeps a long title clear of the close button, which lies over that
 * corner.
 */
export function DialogHeader({ className, ...props }: ComponentProps<'div'>) {
  return <div data-slot="dialog-header" className={cn('grid gap-1 pr-8', className)} {...props} />;
}

export function DialogFooter({ className, ...props }: ComponentProps<'div'>) {
  return <div data-slot="dialog-footer" className={cn('flex justify-end gap-2', className)} {...props} />;
}

export function DialogTitle({ className, ...props }: ComponentProps<typeof DialogPrimitive.Title>) {
  return (
    <DialogPrimitive.Title
      data-slot="dialog-title"
      className={cn('text-base font-semibold', className)}
      {...props}
    />
  );
}

export function DialogDescription({
  className,
  ...props
}: ComponentProps<typeof DialogPrimitive.Description>) {
  return (
    <DialogPrimitive.Description
      data-slot="dialog-description"
      className={cn('text-xs text-muted-foreground', className)}
      {...props}
    />
  );
}
