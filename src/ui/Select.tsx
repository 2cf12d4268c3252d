import { CheckIcon, ChevronDownIcon, ChevronUpIcon } from 'lucide-react';
import { Select as SelectPrimitive } from 'radix-ui';
import type { ComponentProps } from 'react';
import { cn } from './cn';
import { useLayerStyle } from './ScaledPage';
import { fieldSurface, floatingSurface, menuItem } from './surface';
import { type VariantOf, variants } from './variants';

export const Select = SelectPrimitive.Root;
export function SelectValue(props: ComponentProps<typeof SelectPrimitive.Value>) {
  return <SelectPrimitive.Value data-slot="select-value" {...props} />;
}

const triggerVariants = variants(
  `${fieldSurface} flex w-fit min-w-0 items-center justify-between gap-2 rounded-md text-xs whitespace-nowrap select-none ` +
    'data-[placeholder]:text-muted-foreground *:data-[slot=select-value]:truncate ' +
    '[&_svg]:pointer-events-none [&_svg]:shrink-0',
  { size: { default: 'h-9 px-3 text-sm', sm: 'h-8 px-2.5', xs: 'h-7 gap-1.5 px-2' } },
  { size: 'default' },
);

type SelectTriggerProps = ComponentProps<typeof SelectPrimitive.Trigger> & VariantOf<typeof triggerVariants>;

export function SelectTrigger({ className, size = 'default', children, ...props }: SelectTriggerProps) {
  return (
    <SelectPrimitive.Trigger
      data-size={size}
      className={triggerVariants({ size, className })}
      {...props}
      data-slot="select-trigger"
    >
      {children}
      <SelectPrimitive.Icon asChild>
        <ChevronDownIcon className="size-3.5 text-muted-foreground" />
      </SelectPrimitive.Icon>
    </SelectPrimitive.Trigger>
  );
}

export function SelectContent({
  className,
  children,
  position = 'popper',
  style,
  ...props
}: ComponentProps<typeof SelectPrimitive.Content>) {
  const layer = useLayerStyle(style);
  const beside = position === 'popper';
  return (
    <SelectPrimitive.Portal>
      <SelectPrimitive.Content
        data-slot="select-content"
        position={position}
        sideOffset={beside ? 4 : undefined}
        style={layer}
        className={cn(
          floatingSurface,
          'relative max-h-(--room-height) origin-(--radix-select-content-transform-origin) overflow-hidden',
          className,
        )}
        {...props}
      >
        <SelectPrimitive.ScrollUpButton className="flex h-5 items-center justify-center">
          <ChevronUpIcon className="size-3.5 text-muted-foreground" />
        </SelectPrimitive.ScrollUpButton>
        <SelectPrimitive.Viewport className={cn('p-1', beside && 'min-w-(--anchor-width)')}>
          {children}
        </SelectPrimitive.Viewport>
        <SelectPrimitive.ScrollDownButton className="flex h-5 items-center justify-center">
          <ChevronDownIcon className="size-3.5 text-muted-foreground" />
        </SelectPrimitive.ScrollDownButton>
      </SelectPrimitive.Content>
    </SelectPrimitive.Portal>
  );
}

export function SelectItem({ className, children, ...props }: ComponentProps<typeof SelectPrimitive.Item>) {
  return (
    <SelectPrimitive.Item data-slot="select-item" className={cn(menuItem, 'pr-7', className)} {...props}>
      <SelectPrimitive.ItemText>{children}</SelectPrimitive.ItemText>
      <SelectPrimitive.ItemIndicator className="absolute right-2">
        <CheckIcon className="text-primary-ink" />
      </SelectPrimitive.ItemIndicator>
    </SelectPrimitive.Item>
  );
}
