import { Slider as SliderPrimitive } from 'radix-ui';
import type { ComponentProps } from 'react';
import { cn } from './cn';

type SliderProps = ComponentProps<typeof SliderPrimitive.Root> & {
  /** Names of the thumbs for assistive technology, in order. */
  thumbLabels?: string[];
};

export function Slider({ className, value, defaultValue, thumbLabels, ...props }: SliderProps) {
  const thumbs = value ?? defaultValue ?? [props.min ?? 0];
  return (
    <SliderPrimitive.Root
      data-slot="slider"
      value={value}
      defaultValue={defaultValue}
      className={cn(
        'relative flex h-4 w-full touch-none items-center select-none data-[disabled]:opacity-50',
        'data-[orientation=vertical]:h-full data-[orientation=vertical]:w-4 data-[orientation=vertical]:flex-col',
        className,
      )}
      {...props}
    >
      <SliderPrimitive.Track className="relative h-1 grow overflow-hidden rounded-full bg-secondary data-[orientation=vertical]:w-1">
        <SliderPrimitive.Range className="absolute h-full bg-primary data-[orientation=vertical]:h-auto data-[orientation=vertical]:w-full" />
      </SliderPrimitive.Track>
      {thumbs.map((_, index) => (
        <SliderPrimitive.Thumb
          // biome-ignore lint/suspicious/noArrayIndexKey: a thumb is its position
          key={index}
          aria-label={thumbLabels?.[index] ?? props['aria-label']}
          className="block size-3.5 rounded-full border-2 border-primary bg-popover shadow-raised focus-visible:outline-offset-1"
        />
      ))}
    </SliderPrimitive.Root>
  );
}
