import { Tooltip as TooltipPrimitive } from 'radix-ui';
import { type ComponentProps, createContext, useContext } from 'react';
import { cn } from './cn';
import { useLayerContainer, useLayerStyle } from './ScaledPage';
import { floatingSurface } from './surface';

const InsideProvider = createContext(false);

/** One around the whole window: once a tip has shown, the tips of the neighbouring controls show at once. */
export function TooltipProvider({
  delayDuration = 300,
  ...props
}: ComponentProps<typeof TooltipPrimitive.Provider>) {
  return (
    <InsideProvider value={true}>
      <TooltipPrimitive.Provider delayDuration={delayDuration} disableHoverableContent {...props} />
    </InsideProvider>
  );
}

/** Works without a provider too, for what is drawn outside the window's own tree. */
export function Tooltip(props: ComponentProps<typeof TooltipPrimitive.Root>) {
  const tooltip = <TooltipPrimitive.Root {...props} />;
  return useContext(InsideProvider) ? tooltip : <TooltipProvider>{tooltip}</TooltipProvider>;
}

export const TooltipTrigger = TooltipPrimitive.Trigger;

export function TooltipContent({
  className,
  sideOffset = 4,
  style,
  ...props
}: ComponentProps<typeof TooltipPrimitive.Content>) {
  const layer = useLayerStyle(style);
  return (
    <TooltipPrimitive.Portal container={useLayerContainer()}>
      <TooltipPrimitive.Content
        data-slot="tooltip-content"
        sideOffset={sideOffset}
        collisionPadding={8}
        style={layer}
        className={cn(
          floatingSurface,
          'pointer-events-none w-fit max-w-80 origin-(--radix-tooltip-content-transform-origin) px-2 py-1 text-xs text-balance',
          className,
        )}
        {...props}
      />
    </TooltipPrimitive.Portal>
  );
}
