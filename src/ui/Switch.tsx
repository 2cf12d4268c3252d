import { Switch as SwitchPrimitive } from 'radix-ui';
import type { ComponentProps } from 'react';
import { cn } from './cn';

export function Switch({ className, ...props }: ComponentProps<typeof SwitchPrimitive.Root>) {
  return (
    <SwitchPrimitive.Root
      data-slot="switch"
      className={cn(
        'peer inline-flex h-4 w-7 shrink-0 items-center rounded-full border border-transparent p-px transition-colors',
        'focus-visible:outline-offset-1 data-[state=checked]:bg-primary data-[state=unchecked]:bg-muted-foreground/45',
        'disabled:cursor-not-allowed disabled:opacity-50 aria-invalid:border-destructive',
        className,
      )}
      {...props}
    >
      <SwitchPrimitive.Thumb
        data-slot="switch-thumb"
        className="block size-3 rounded-full bg-on-fill shadow-raised transition-transform data-[state=checked]:translate-x-3"
      />
    </SwitchPrimitive.Root>
  );
}
