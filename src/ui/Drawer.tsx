/*
 * Wraps vaul's drawer parts in the app's look, for a drawer on any of the four edges.
 * DrawerContent brings its own portal and, unless told otherwise, a backdrop, so callers put it
 * straight into Drawer. It is built of two boxes: the outer one is placed and dragged by vaul, the
 * inner one holds the children and carries the layer style. The header, title and description only
 * add classes and a data-slot.
 */
import type { ComponentProps } from 'react';
import { Drawer as DrawerPrimitive } from 'vaul';
import { cn } from './cn';
import { escapeUnlessComposing } from './composition';
import { useLayerContainer, useLayerStyle } from './ScaledPage';
import { modalBackdrop } from './surface';

export const Drawer = DrawerPrimitive.Root;
export const DrawerTrigger = DrawerPrimitive.Trigger;
export const DrawerPortal = DrawerPrimitive.Portal;
export const DrawerHandle = DrawerPrimitive.Handle;

function DrawerOverlay({ className, ...props }: ComponentProps<typeof DrawerPrimitive.Overlay>) {
  return (
    <DrawerPrimitive.Overlay data-slot="drawer-overlay" className={cn(modalBackdrop, className)} {...props} />
  );
}

/**
 * Without the overlay nothing is drawn behind the drawer; whether it is modal is still up to the
 * props of Drawer.
 */
type DrawerContentProps = ComponentProps<typeof DrawerPrimitive.Content> & { showOverlay?: boolean };

/**
 * The Escape handler is taken out of props so that the wrapped one isn't replaced by the spread. A
 * style from the caller stays in props and lands on the outer, dragged box.
 */
export function DrawerContent({
  className,
  children,
  showOverlay = true,
  onEscapeKeyDown,
  ...props
}: DrawerContentProps) {
  // Called without the caller's style, as this one goes on the inner box alone.
  const layer = useLayerStyle();
  // vaul sets the direction attribute that picks the edge, the border and the size limit below. A
  // side drawer is 24rem wide but leaves 3rem free: with a 16px root that is 384px, and in a 400px
  // wide container it shrinks to 352px.
  return (
    <DrawerPortal container={useLayerContainer()}>
      {showOverlay && <DrawerOverlay />}
      <DrawerPrimitive.Content
        data-slot="drawer-content"
        className={cn(
          'fixed z-50 flex flex-col border-input bg-popover text-popover-foreground shadow-float outline-hidden',
          'data-[vaul-drawer-direction=bottom]:inset-x-0 data-[vaul-drawer-direction=bottom]:bottom-0',
          'data-[vaul-drawer-direction=bottom]:max-h-[calc(100%-3rem)] data-[vaul-drawer-direction=bottom]:rounded-t-xl data-[vaul-drawer-direction=bottom]:border-t',
          'data-[vaul-drawer-direction=top]:inset-x-0 data-[vaul-drawer-direction=top]:top-0',
          'data-[vaul-drawer-direction=top]:max-h-[calc(100%-3rem)] data-[vaul-drawer-direction=top]:rounded-b-xl data-[vaul-drawer-direction=top]:border-b',
          'data-[vaul-drawer-direction=right]:inset-y-0 data-[vaul-drawer-direction=right]:right-0',
          'data-[vaul-drawer-direction=right]:w-96 data-[vaul-drawer-direction=right]:max-w-[calc(100%-3rem)] data-[vaul-drawer-direction=right]:border-l',
          'data-[vaul-drawer-direction=left]:inset-y-0 data-[vaul-drawer-direction=left]:left-0',
          'data-[vaul-drawer-direction=left]:w-96 data-[vaul-drawer-direction=left]:max-w-[calc(100%-3rem)] data-[vaul-drawer-direction=left]:border-r',
          className,
        )}
        onEscapeKeyDown={escapeUnlessComposing(onEscapeKeyDown)}
        {...props}
      >
        {/* The drawer itself is dragged in the window's pixels. */}
        <div className="flex min-h-0 flex-1 flex-col" style={layer}>
          {children}
        </div>
      </DrawerPrimitive.Content>
    </DrawerPortal>
  );
}

export function DrawerHeader({ className, ...props }: ComponentProps<'div'>) {
  return <div data-slot="drawer-header" className={cn('grid gap-1 p-4', className)} {...props} />;
}

/**
 * Radix, on which vaul builds, names the drawer for screen readers by this title.
 */
export function DrawerTitle({ className, ...props }: ComponentProps<typeof DrawerPrimitive.Title>) {
  return (
    <DrawerPrimitive.Title
      data-slot="drawer-title"
      className={cn('text-base font-semibold', className)}
      {...props}
    />
  );
}

export function DrawerDescription({
  className,
  ...props
}: ComponentProps<typeof DrawerPrimitive.Description>) {
  return (
    <DrawerPrimitive.Description
      data-slot="drawer-description"
      className={cn('text-xs text-muted-foreground', className)}
      {...props}
    />
  );
}
