import type { ComponentProps } from 'react';
import { cn } from '@/ui/cn';
import { type VariantOf, variants } from '@/ui/variants';

export const alertVariants = variants(
  'relative grid w-full grid-cols-[0_1fr] items-start gap-y-0.5 rounded-md border bg-card px-3 py-2 text-xs ' +
    'has-[>svg]:grid-cols-[1rem_1fr] has-[>svg]:gap-x-2 [&>svg]:size-4 [&>svg]:translate-y-px',
  {
    variant: {
      default: 'text-card-foreground',
      destructive:
        'border-destructive/40 text-destructive *:data-[slot=alert-description]:text-destructive/90 [&>svg]:text-current',
    },
  },
  { variant: 'default' },
);

export function Alert({
  className,
  variant,
  ...props
}: ComponentProps<'div'> & VariantOf<typeof alertVariants>) {
  return <div data-slot="alert" role="alert" className={alertVariants({ variant, className })} {...props} />;
}

export function AlertDescription({ className, ...props }: ComponentProps<'div'>) {
  return (
    <div
      data-slot="alert-description"
      className={cn('col-start-2 grid gap-1 text-muted-foreground [&_p]:leading-relaxed', className)}
      {...props}
    />
  );
}
