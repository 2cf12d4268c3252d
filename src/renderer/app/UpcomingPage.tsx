import type { ReactNode } from 'react';
import type { PageRecord } from '../ground/records/page-record';

interface UpcomingPageProps {
  page: PageRecord;
  /** What is there already. */
  children?: ReactNode;
}

/** Stands in for a page that is not there yet, and says so. */
export function UpcomingPage({ page, children }: UpcomingPageProps) {
  return (
    <main className="flex h-full items-center justify-center p-6">
      <div className="flex w-96 flex-col items-center rounded-md border border-border bg-card px-8 py-9 text-center">
        <span className="mb-4 flex size-14 items-center justify-center rounded-xl bg-primary-soft text-primary-ink">
          <page.icon size={26} />
        </span>
        <h1 className="text-lg font-semibold">{page.label}</h1>
        <p className="mt-1 text-sm text-muted-foreground">{page.description}</p>
        <p className="mt-6 w-full border-t border-line pt-4 text-xs text-muted-foreground">
          <span className="mr-2 rounded-sm bg-secondary px-1.5 py-0.5 font-semibold text-secondary-foreground">
            尚未开放
          </span>
          此页面还在开发中
        </p>
        {children && <div className="mt-4 w-full border-t border-line pt-4">{children}</div>}
      </div>
    </main>
  );
}
