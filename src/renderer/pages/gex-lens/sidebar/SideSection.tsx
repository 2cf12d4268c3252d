import type { ReactNode } from 'react';
import { Skeleton } from '@/ui/Skeleton';

interface Props {
  /** Its name, also where the heading explains itself. */
  title: string;
  heading?: ReactNode;
  children: ReactNode;
}

export const SideSection = ({ title, heading = title, children }: Props) => (
  <section aria-label={title} className="grid gap-2 border-b px-3 py-3 last:border-b-0">
    <h3 className="text-2xs font-medium text-muted-foreground">{heading}</h3>
    {children}
  </section>
);

/** Stands for a section while its data load. */
export const SideSectionSkeleton = ({ title, rows }: { title: string; rows: number }) => (
  <SideSection title={title}>
    {Array.from({ length: rows }, (_, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: they never change
      <Skeleton key={index} className="h-6" />
    ))}
  </SideSection>
);
