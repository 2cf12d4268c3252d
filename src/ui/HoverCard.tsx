/*
 * Wraps Radix's hover card in the app's floating look; the content brings its own portal, takes
 * the layer style and scrolls when it outgrows the room given by CSS variables.
 */
import { HoverCard as HoverCardPrimitive } from 'radix-ui';
import type { ComponentProps } from 'react';
import { cn } from './cn';
import { useLayerStyle } from './ScaledPage';
import { floatingSurface } from './surface';

export const HoverCard = HoverCardPrimitive.Root;
export const HoverCardTrigger = HoverCardPrimitive.Trigger;

/**
 * Keeps 8px from the edges when Radix places it; a caller's props come last and can change that.
 */
export function HoverCardContent({
  className,
  sideOffset = 4,
  style,
  ...props
}: ComponentProps<typeof HoverCardPrimitive.Content>) {
  const layer = useLayerStyle(style);
  return (
    <HoverCardPrimitive.Portal>
      <HoverCardPrimitive.Content
        data-slot="hover-card-content"
        sideOffset={sideOffset}
        collisionPadding={8}
        style={layer}
        className={cn(
          floatingSurface,
          'max-h-(--room-height) w-64 max-w-(--room-width) overflow-y-auto origin-(--radix-hover-card-content-transform-origin) p-3 outline-hidden',
          className,
        )}
        {...props}
      />
    </HoverCardPrimitive.Portal>
  );
}
