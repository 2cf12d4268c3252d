import type { LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { cn } from '@/ui/cn';

interface InfoCardProps {
  icon: LucideIcon;
  title: string;
  description: string;
  danger?: boolean;
  children: ReactNode;
}

/** A setting with its explanation; the button that changes it stands at the right. */
export function InfoCard({ icon: Icon, title, description, danger = false, children }: InfoCardProps) {
  return (
    <section
      className={cn(
        'flex items-center gap-4 rounded-md border bg-card p-4',
        // Easier to hit where the settings are narrow.
        '@max-[640px]:[&>button]:h-9 @max-[640px]:[&>button]:px-4 @max-[640px]:[&>button]:text-sm',
        danger ? 'border-destructive/40' : 'border-border',
      )}
    >
      <span
        className={cn(
          'flex size-9 shrink-0 items-center justify-center rounded-md',
          danger ? 'bg-destructive-soft text-destructive' : 'bg-secondary text-muted-foreground',
        )}
      >
        <Icon className="size-4.5" />
      </span>
      <div className="min-w-0 flex-1">
        <h3 className={cn('text-sm font-semibold', danger && 'text-destructive')}>{title}</h3>
        <p className={danger ? 'text-destructive/85' : 'text-muted-foreground'}>{description}</p>
      </div>
      {children}
    </section>
  );
}
