/*
 * Frames demo content as a figure: the label becomes a caption, and `className` is merged into the
 * flex row around the children, not into the figure.
 */
import type { ReactNode } from 'react';
import { cn } from '@/ui/cn';

type SampleProps = { label: string; children: ReactNode; className?: string };

/** One labelled state of a component. */
export function Sample({ label, children, className }: SampleProps) {
  return (
    <figure className="min-w-0">
      <figcaption className="mb-1.5 text-2xs text-muted-foreground">{label}</figcaption>
      <div className={cn('flex flex-wrap items-center gap-2', className)}>{children}</div>
    </figure>
  );
}
