import { Suspense } from 'react';
import { Outlet } from 'react-router';
import { Loading } from '@/components/query-state/Loading';
import { PlatformSharedPagesRuntimeProvider } from '../page-runtime/PlatformSharedPagesRuntimeProvider';
import { DesktopRealtimeProvider } from '../realtime/DesktopRealtimeProvider';
import { DesktopSymbolSelectProvider } from '../search/symbol-channels';
import { WEB_ORIGIN } from '../web-origin';
import { RootLayout } from './RootLayout';

/** The signed-in part of a window; the page of the current route goes into it. */
export function AppShell() {
  return (
    <PlatformSharedPagesRuntimeProvider publicWebOrigin={WEB_ORIGIN}>
      <DesktopRealtimeProvider clientIdPrefix="quorvane-tarvik">
        <DesktopSymbolSelectProvider>
          <RootLayout>
            <Suspense fallback={<Loading />}>
              <Outlet />
            </Suspense>
          </RootLayout>
        </DesktopSymbolSelectProvider>
      </DesktopRealtimeProvider>
    </PlatformSharedPagesRuntimeProvider>
  );
}
