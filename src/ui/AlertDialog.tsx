import { AlertDialog as AlertDialogPrimitive } from 'radix-ui';
import type { ComponentProps } from 'react';
import { type ButtonProps, buttonVariants } from './Button';
import { cn } from './cn';
import { escapeUnlessComposing } from './composition';
import { FocusReturn, useFocusReturn } from './FocusReturn';
import { useLayerStyle } from './ScaledPage';
import { modalBackdrop, modalSurface } from './surface';

export const AlertDialog = AlertDialogPrimitive.Root;
export const AlertDialogTrigger = AlertDialogPrimitive.Trigger;
const AlertDialogPortal = AlertDialogPrimitive.Portal;

function AlertDialogOverlay({ className, ...props }: ComponentProps<typeof AlertDialogPrimitive.Overlay>) {
  return (
    <AlertDialogPrimitive.Overlay
      data-slot="alert-dialog-overlay"
      className={cn(modalBackdrop, className)}
      {...props}
    />
  );
}

type AlertDialogContentProps = ComponentProps<typeof AlertDialogPrimitive.Content> & {
  overlayClassName?: string;
};

export function AlertDialogContent({
  className,
  overlayClassName,
  children,
  onEscapeKeyDown,
  onCloseAutoFocus,
  style,
  ...props
}: AlertDialogContentProps) {
  const layer = useLayerStyle(style);
  const focus = useFocusReturn(onCloseAutoFocus);
  return (
    <AlertDialogPortal>
      <AlertDialogOverlay className={overlayClassName} />
      <AlertDialogPrimitive.Content
        data-slot="alert-dialog-content"
        className={cn(modalSurface, className)}
        style={layer}
        onCloseAutoFocus={focus.giveBack}
        onEscapeKeyDown={escapeUnlessComposing(onEscapeKeyDown)}
        {...props}
      >
        <FocusReturn path={focus.path} />
        {children}
      </AlertDialogPrimitive.Content>
    </AlertDialogPortal>
  );
}

export function AlertDialogHeader({ className, ...props }: ComponentProps<'div'>) {
  return <div data-slot="alert-dialog-header" className={cn('grid gap-1', className)} {...props} />;
}

export function AlertDialogFooter({ className, ...props }: ComponentProps<'div'>) {
  return (
    <div data-slot="alert-dialog-footer" className={cn('flex justify-end gap-2', className)} {...props} />
  );
}

export function AlertDialogTitle({ className, ...props }: ComponentProps<typeof AlertDialogPrimitive.Title>) {
  return (
    <AlertDialogPrimitive.Title
      data-slot="alert-dialog-title"
      className={cn('text-base font-semibold', className)}
      {...props}
    />
  );
}

export function AlertDialogDescription({
  className,
  ...props
}: ComponentProps<typeof AlertDialogPrimitive.Description>) {
  return (
    <AlertDialogPrimitive.Description
      data-slot="alert-dialog-description"
      className={cn('text-xs text-muted-foreground', className)}
      {...props}
    />
  );
}

type Looks = Pick<ButtonProps, 'variant' | 'size'>;

export function AlertDialogAction({
  className,
  variant,
  size = 'sm',
  ...props
}: ComponentProps<typeof AlertDialogPrimitive.Action> & Looks) {
  return (
    <AlertDialogPrimitive.Action
      data-slot="alert-dialog-action"
      className={buttonVariants({ variant, size, className })}
      {...props}
    />
  );
}

export function AlertDialogCancel({
  className,
  variant = 'outline',
  size = 'sm',
  ...props
}: ComponentProps<typeof AlertDialogPrimitive.Cancel> & Looks) {
  return (
    <AlertDialogPrimitive.Cancel
      data-slot="alert-dialog-cancel"
      className={buttonVariants({ variant, size, className })}
      {...props}
    />
  );
}
