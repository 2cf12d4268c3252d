import { Suspense } from 'react';
import { Outlet } from 'react-router';
import { Loading } from '@/components/query-state/Loading';
import { WEB_ORIGIN } from '../../ground/window/web-origin';
import { DesktopSymbolSelectProvider } from '../../shared/search/symbol-channels';
import { PlatformSharedPagesRuntimeProvider } from '../page-runtime/PlatformSharedPagesRuntimeProvider';
import { DesktopRealtimeProvider } from '../realtime/DesktopRealtimeProvider';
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
