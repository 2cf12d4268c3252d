/*
 * Draws key caps, singly or in a row; they ignore the pointer and can't be selected, and inside a
 * tooltip they drop their background and take on the popover's text colour.
 */
import type { ComponentProps } from 'react';
import { cn } from './cn';

export function Kbd({ className, ...props }: ComponentProps<'kbd'>) {
  return (
    <kbd
      data-slot="kbd"
      className={cn(
        'pointer-events-none inline-flex h-4.5 min-w-4.5 items-center justify-center rounded-sm border border-input',
        'bg-muted px-1 font-sans text-2xs text-muted-foreground select-none',
        'in-data-[slot=tooltip-content]:bg-transparent in-data-[slot=tooltip-content]:text-popover-foreground',
        className,
      )}
      {...props}
    />
  );
}

export function KbdGroup({ className, ...props }: ComponentProps<'span'>) {
  return (
    <span data-slot="kbd-group" className={cn('inline-flex items-center gap-1', className)} {...props} />
  );
}
