/*
 * Wraps Radix's popover parts in the app's floating look. PopoverContent builds its content once
 * and then either sends it through a portal into the layer's container or leaves it where it
 * stands.
 */
import { Popover as PopoverPrimitive } from 'radix-ui';
import type { ComponentProps } from 'react';
import { cn } from './cn';
import { escapeUnlessComposing } from './composition';
import { useLayerContainer, useLayerStyle } from './ScaledPage';
import { floatingSurface } from './surface';

export function Popover(props: ComponentProps<typeof PopoverPrimitive.Root>) {
  return <PopoverPrimitive.Root data-slot="popover" {...props} />;
}

export function PopoverTrigger(props: ComponentProps<typeof PopoverPrimitive.Trigger>) {
  return <PopoverPrimitive.Trigger data-slot="popover-trigger" {...props} />;
}

export function PopoverAnchor(props: ComponentProps<typeof PopoverPrimitive.Anchor>) {
  return <PopoverPrimitive.Anchor data-slot="popover-anchor" {...props} />;
}

type PopoverContentProps = ComponentProps<typeof PopoverPrimitive.Content> & {
  /** Draw the content inside its parent instead of above everything. */
  disablePortal?: boolean;
};

/**
 * Escape goes through a wrapper, so the caller's handler is taken out of props to keep the spread
 * from replacing it.
 */
export function PopoverContent({
  className,
  align = 'center',
  sideOffset = 4,
  disablePortal = false,
  onEscapeKeyDown,
  style,
  ...props
}: PopoverContentProps) {
  // Both hooks run even when disablePortal leaves their results unused, as hooks must not depend
  // on a condition. Drawn in place, the content gets the caller's plain style instead of the
  // layer's.
  const layer = useLayerStyle(style);
  const container = useLayerContainer();
  const content = (
    <PopoverPrimitive.Content
      data-slot="popover-content"
      align={align}
      sideOffset={sideOffset}
      collisionPadding={8}
      className={cn(
        floatingSurface,
        'max-h-(--room-height) w-72 max-w-(--room-width) origin-(--radix-popover-content-transform-origin) overflow-y-auto p-3 outline-hidden',
        className,
      )}
      style={disablePortal ? style : layer}
      onEscapeKeyDown={escapeUnlessComposing(onEscapeKeyDown)}
      {...props}
    />
  );
  return disablePortal ? (
    content
  ) : (
    <PopoverPrimitive.Portal container={container}>{content}</PopoverPrimitive.Portal>
  );
}
