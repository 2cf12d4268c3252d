import { type ReactNode, Suspense, useMemo } from 'react';
import { useLocation } from 'react-router';
import { TarvikToaster } from '@/components/toast/TarvikToaster';
import { TooltipProvider } from '@/ui/Tooltip';
import { RouterProvider } from '../ground/navigation/navigation';
import { getElectronAPI } from '../ground/window/desktop-bridge';
import { TarvikUnauthorizedDialog } from '../pages/account/sign-in-prompts/TarvikUnauthorizedDialog';
import { AskedStopChange } from './AskedStopChange';
import { BootSplashDismiss } from './BootSplashDismiss';
import { WaitingStopOrders } from './shell/window-close/WaitingStopOrders';
import { WindowCloseCoordinator } from './shell/window-close/WindowCloseCoordinator';
import { TarvikObservabilitySync } from './TarvikObservabilitySync';
import { TradingSessionOwner } from './TradingSessionOwner';
import { CtpTradingProvider } from './trading/CtpTradingProvider';
import { OrdersEndWithAccount } from './trading/OrdersEndWithAccount';
import { ForceUpdateDialog } from './updater/ForceUpdateDialog';
import { usePageNavigation } from './use-page-navigation';

/** What every route of a window shares, the login included. */
export function AppProviders({ children }: { children: ReactNode }) {
  const location = useLocation();
  const { navigation, wantedPathname } = usePageNavigation();
  // Another record for every navigation, also for one to the page that is there.
  const searchParams = useMemo(() => new URLSearchParams(location.search), [location]);

  return (
    <RouterProvider
      navigation={navigation}
      pathname={location.pathname}
      wantedPathname={wantedPathname}
      searchParams={searchParams}
      locationKey={location.key}
    >
      <CtpTradingProvider>
        <TooltipProvider delayDuration={0}>
          <TarvikObservabilitySync />
          <TradingSessionOwner />
          <OrdersEndWithAccount />
          <AskedStopChange />
          <WindowCloseCoordinator api={getElectronAPI()} productName="Tarvik">
            <WaitingStopOrders />
          </WindowCloseCoordinator>
          <ForceUpdateDialog />
          {/* The splash waits with the first page for its code, so that no empty window shows in between. */}
          <Suspense fallback={null}>
            <BootSplashDismiss />
            {children}
          </Suspense>
          <TarvikToaster />
          <TarvikUnauthorizedDialog />
        </TooltipProvider>
      </CtpTradingProvider>
    </RouterProvider>
  );
}
