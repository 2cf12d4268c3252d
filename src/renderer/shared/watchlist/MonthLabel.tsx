import type { ReactNode } from 'react';

/** A month in a menu, and how long it still runs. */
export const MonthLabel = ({ exp, days, children }: { exp: string; days: number; children?: ReactNode }) => (
  <>
    <span className="tabular-nums">{exp}</span>
    {children}
    <span className="ml-auto pl-4 text-muted-foreground tabular-nums">{days} 天</span>
  </>
);

export const FrontMark = () => (
  <span className="rounded-xs bg-primary-soft px-0.5 text-2xs text-primary-ink">主</span>
);
