import { TrendingUpIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { cn } from '@/ui/cn';

interface Props {
  title?: string;
  className?: string;
  children: ReactNode;
}

export const SectionCard = ({ title, className, children }: Props) => (
  <section className={cn('flex min-h-0 flex-col overflow-hidden rounded-md border bg-card', className)}>
    {title && <h3 className="shrink-0 border-b px-3 py-1.5 text-xs font-semibold">{title}</h3>}
    <div className="flex min-h-0 flex-1 flex-col gap-2 p-2">{children}</div>
  </section>
);

export const SectionEmptyState = ({ title }: { title: string }) => (
  <EmptyDataState
    variant="compact"
    title={title}
    icon={<TrendingUpIcon className="size-4" />}
    className="border-0"
  />
);
