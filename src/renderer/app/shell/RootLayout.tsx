import { type ReactNode, useEffect } from 'react';
import { ScaledPage } from '@/ui/ScaledPage';
import { Spinner } from '@/ui/Spinner';
import { useNavigation, usePathname } from '../../ground/navigation/navigation';
import { isPathWithin, SIGN_IN_PATHS } from '../../ground/navigation/paths';
import { useAuthStore } from '../../ground/session/auth-store';
import { closeSignedOutDetachedWindow } from '../../ground/session/detached-window';
import { DETACHED_TAB_ID } from '../../ground/window/detached-tab';
import { TarvikErrorBoundary } from '../../ground/window/errors/TarvikErrorBoundary';
import workspace from '../../pages/workspace/workspace.page';
import { useRefreshAfterSilence } from '../../shared/market-parts/refresh/use-refresh-after-silence';
import { useTradingDayRefresh } from '../../shared/market-parts/refresh/use-trading-day-refresh';
import { useFutureProductProfiles, useInitializeProducts } from '../../shared/products/product-runtime';
import { DailyActiveTracker } from '../activity/DailyActiveTracker';
import { ErrorBoundaryFallback, HeaderErrorFallback } from '../fallbacks';
import { ConnectionOverlay } from '../trading/overlay/ConnectionOverlay';
import { SettlementPrompt } from '../trading/settlement/SettlementPrompt';
import { WatchlistNavShortcuts } from '../watchlist/WatchlistNavShortcuts';
import { ClientCommandBar } from './command-bar/ClientCommandBar';
import { useContentZoom } from './content-zoom/use-content-zoom';
import { getTarvikPreferenceSnapshot } from './preference-snapshot';
import { PageNavigationSidebar } from './sidebar/PageNavigationSidebar';
import { WaitingStopOrders } from './window-close/WaitingStopOrders';

/** The frame of every signed-in page, and the guard of the routes inside it. */
export function RootLayout({ children }: { children: ReactNode }) {
  const { loading, isAuthenticated, user } = useAuthStore();
  const pathname = usePathname();
  const showWorkspace = !loading && isAuthenticated;
  useInitializeProducts(showWorkspace);
  useFutureProductProfiles(showWorkspace);
  useTradingDayRefresh();
  useRefreshAfterSilence();
  const [contentZoom, setContentZoom] = useContentZoom(showWorkspace ? user?.id : undefined);

  if (!loading && !isAuthenticated) return <SignedOut />;

  return (
    <div className="flex h-full flex-col overflow-hidden">
      {!loading && user && (
        <DailyActiveTracker
          pathname={pathname}
          platform="desktop"
          userId={String(user.id)}
          ready
          extraProperties={getTarvikPreferenceSnapshot(user.id)}
        />
      )}
      <TarvikErrorBoundary fallback={HeaderErrorFallback}>
        <ClientCommandBar />
      </TarvikErrorBoundary>
      <TarvikErrorBoundary fallback={ErrorBoundaryFallback}>
        <div className="flex min-h-0 flex-1">
          {showWorkspace && DETACHED_TAB_ID === null && (
            <PageNavigationSidebar contentZoom={contentZoom} onContentZoomChange={setContentZoom} />
          )}
          <div className="relative min-w-0 flex-1 overflow-hidden">
            {!showWorkspace && <Spinner className="absolute inset-0 m-auto size-5 text-muted-foreground" />}
            {showWorkspace && (
              <ScaledPage className="absolute top-0 left-0 overflow-auto" scale={contentZoom}>
                <TarvikErrorBoundary fallback={ErrorBoundaryFallback} resetKey={pathname}>
                  {children}
                </TarvikErrorBoundary>
              </ScaledPage>
            )}
            {showWorkspace && !isPathWithin(pathname, workspace.path) && <WatchlistNavShortcuts />}
            <ConnectionOverlay>
              <WaitingStopOrders />
            </ConnectionOverlay>
            <SettlementPrompt />
          </div>
        </div>
      </TarvikErrorBoundary>
    </div>
  );
}

/** A detached tab's window closes and gives its tab back; every other window goes to the login. */
function SignedOut() {
  const { replace } = useNavigation();
  useEffect(() => {
    if (!closeSignedOutDetachedWindow()) replace(SIGN_IN_PATHS.login);
  }, [replace]);
  return null;
}
