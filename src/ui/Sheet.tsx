import { XIcon } from 'lucide-react';
import { Dialog as SheetPrimitive } from 'radix-ui';
import type { ComponentProps } from 'react';
import { Button } from './Button';
import { cn } from './cn';
import { escapeUnlessComposing } from './composition';
import { FocusReturn, useFocusReturn } from './FocusReturn';
import { useLayerStyle } from './ScaledPage';
import { modalBackdrop } from './surface';

export const Sheet = SheetPrimitive.Root;
export const SheetTrigger = SheetPrimitive.Trigger;
const SheetPortal = SheetPrimitive.Portal;

const SIDES = {
  right: 'inset-y-0 right-0 w-96 max-w-[calc(100%-3rem)] border-l [--slide-from:100%_0]',
  left: 'inset-y-0 left-0 w-96 max-w-[calc(100%-3rem)] border-r [--slide-from:-100%_0]',
  top: 'inset-x-0 top-0 max-h-[calc(100%-3rem)] border-b [--slide-from:0_-100%]',
  bottom: 'inset-x-0 bottom-0 max-h-[calc(100%-3rem)] border-t [--slide-from:0_100%]',
} as const;

function SheetOverlay({ className, ...props }: ComponentProps<typeof SheetPrimitive.Overlay>) {
  return (
    <SheetPrimitive.Overlay data-slot="sheet-overlay" className={cn(modalBackdrop, className)} {...props} />
  );
}

type SheetContentProps = ComponentProps<typeof SheetPrimitive.Content> & {
  side?: keyof typeof SIDES;
  showCloseButton?: boolean;
  overlayClassName?: string;
};

export function SheetContent({
  className,
  overlayClassName,
  children,
  side = 'right',
  showCloseButton = true,
  onEscapeKeyDown,
  onCloseAutoFocus,
  style,
  ...props
}: SheetContentProps) {
  const layer = useLayerStyle(style);
  const focus = useFocusReturn(onCloseAutoFocus);
  return (
    <SheetPortal>
      <SheetOverlay className={overlayClassName} />
      <SheetPrimitive.Content
        data-slot="sheet-content"
        className={cn(
          'fixed z-50 flex flex-col gap-4 overflow-y-auto border-input bg-popover p-4 text-popover-foreground shadow-float outline-hidden',
          'data-[state=open]:animate-slide-in data-[state=closed]:animate-slide-out',
          SIDES[side],
          className,
        )}
        style={layer}
        onCloseAutoFocus={focus.giveBack}
        onEscapeKeyDown={escapeUnlessComposing(onEscapeKeyDown)}
        {...props}
      >
        <FocusReturn path={focus.path} />
        {children}
        {showCloseButton && (
          <SheetPrimitive.Close asChild>
            <Button variant="ghost" size="icon-xs" aria-label="Close" className="absolute top-2.5 right-2.5">
              <XIcon className="text-muted-foreground" />
            </Button>
          </SheetPrimitive.Close>
        )}
      </SheetPrimitive.Content>
    </SheetPortal>
  );
}

export function SheetHeader({ className, ...props }: ComponentProps<'div'>) {
  return <div data-slot="sheet-header" className={cn('grid gap-1 pr-8', className)} {...props} />;
}

export function SheetTitle({ className, ...props }: ComponentProps<typeof SheetPrimitive.Title>) {
  return (
    <SheetPrimitive.Title
      data-slot="sheet-title"
      className={cn('text-base font-semibold', className)}
      {...props}
    />
  );
}

export function SheetDescription({ className, ...props }: ComponentProps<typeof SheetPrimitive.Description>) {
  return (
    <SheetPrimitive.Description
      data-slot="sheet-description"
      className={cn('text-xs text-muted-foreground', className)}
      {...props}
    />
  );
}
