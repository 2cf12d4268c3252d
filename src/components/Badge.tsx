/*
 * Renders a small rounded label as a span, or hands the same classes to its single child when
 * `asChild` is set, so that a link can look like one.
 */
import { Slot } from 'radix-ui';
import type { ComponentProps } from 'react';
import { type VariantOf, variants } from '@/ui/variants';

/**
 * The `[a&]` classes take hold only where the element itself is an anchor: a plain span does not
 * react to hovering.
 */
export const badgeVariants = variants(
  'inline-flex w-fit shrink-0 items-center justify-center gap-1 overflow-hidden rounded-full border px-1.5 text-2xs ' +
    'leading-4 font-semibold whitespace-nowrap transition-colors focus-visible:outline-offset-1 ' +
    'aria-invalid:border-destructive aria-invalid:outline-destructive [&>svg]:pointer-events-none [&>svg]:size-3',
  {
    variant: {
      default: 'border-transparent bg-primary text-primary-foreground [a&]:hover:bg-primary/90',
      secondary: 'border-transparent bg-secondary text-secondary-foreground [a&]:hover:bg-secondary/90',
      destructive: 'border-transparent bg-destructive-fill text-on-fill [a&]:hover:bg-destructive-fill/90',
      outline: 'text-foreground [a&]:hover:bg-accent [a&]:hover:text-accent-foreground',
    },
  },
  { variant: 'default' },
);

type BadgeProps = ComponentProps<'span'> & VariantOf<typeof badgeVariants> & { asChild?: boolean };

export function Badge({ className, variant, asChild = false, ...props }: BadgeProps) {
  const Element = asChild ? Slot.Root : 'span';
  // The rest comes last, so a caller may replace `data-slot`; `className` is taken out before and
  // merged instead.
  return <Element data-slot="badge" className={badgeVariants({ variant, className })} {...props} />;
}
