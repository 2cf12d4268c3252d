import { Slot } from 'radix-ui';
import type { ComponentProps } from 'react';
import { type VariantOf, variants } from './variants';

export const buttonVariants = variants(
  'inline-flex shrink-0 items-center justify-center gap-1.5 rounded-md border border-transparent text-xs ' +
    'whitespace-nowrap select-none transition-colors focus-visible:outline-offset-1 ' +
    'disabled:pointer-events-none disabled:opacity-45 aria-disabled:pointer-events-none aria-disabled:opacity-45 ' +
    "[&_svg]:pointer-events-none [&_svg]:shrink-0 [&_svg:not([class*='size-'])]:size-4",
  {
    variant: {
      default: 'bg-primary font-semibold text-primary-foreground hover:bg-primary/88 active:bg-primary/80',
      secondary: 'bg-secondary text-secondary-foreground hover:bg-secondary/75 active:bg-secondary/60',
      outline: 'border-input bg-transparent hover:bg-accent hover:text-accent-foreground active:bg-secondary',
      ghost: 'hover:bg-accent hover:text-accent-foreground active:bg-secondary',
      link: 'text-primary-ink underline-offset-3 hover:underline',
      destructive: 'bg-destructive-fill font-semibold text-on-fill hover:bg-destructive-fill/88',
      buy: 'bg-buy font-semibold text-on-fill hover:bg-buy/88 active:bg-buy/80',
      sell: 'bg-sell font-semibold text-on-fill hover:bg-sell/88 active:bg-sell/80',
    },
    /* 36, 32 and 28 px are the heights of inputs and selects of the same size; "mini" (22 px) fits a table row. */
    size: {
      lg: 'h-10 px-5 text-sm',
      default: 'h-9 px-4 text-sm',
      sm: 'h-8 px-3',
      xs: 'h-7 px-2.5',
      mini: 'h-5.5 gap-1 rounded-sm px-1.5 text-2xs [&_svg:not([class*="size-"])]:size-3',
      'icon-lg': 'size-10',
      icon: 'size-9',
      'icon-sm': 'size-8',
      'icon-xs': 'size-7',
      'icon-mini': 'size-5.5 rounded-sm [&_svg:not([class*="size-"])]:size-3.5',
    },
  },
  { variant: 'default', size: 'default' },
);

export type ButtonProps = ComponentProps<'button'> & VariantOf<typeof buttonVariants> & { asChild?: boolean };

export function Button({ className, variant, size, asChild, type, ...props }: ButtonProps) {
  const looks = buttonVariants({ variant, size, className });
  if (asChild) return <Slot.Root data-slot="button" className={looks} {...props} />;
  return <button data-slot="button" type={type ?? 'button'} className={looks} {...props} />;
}
