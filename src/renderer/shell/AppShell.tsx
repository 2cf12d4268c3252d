import { Suspense } from 'react';
import { Outlet } from 'react-router';
import { Spinner } from '@/ui';
import { RootLayout } from './RootLayout';

/** The signed-in part of a window; the page of the current route goes into it. */
export function AppShell() {
  return (
    <RootLayout>
      <Suspense
        fallback={
          <div className="flex h-full items-center justify-center text-muted-foreground">
            <Spinner className="size-5" />
          </div>
        }
      >
        <Outlet />
      </Suspense>
    </RootLayout>
  );
}
