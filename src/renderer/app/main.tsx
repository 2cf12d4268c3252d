/*
 * Starts a renderer window: services are set up first, then one query client is made for both the
 * watchlist sync and the component tree, and the tree is mounted once the first page has settled.
 * The logger import stands first because modules are evaluated in import order, so its setup runs
 * ahead of the modules below.
 */
import './startup/configure-logger';
import { QueryClientProvider } from '@tanstack/react-query';
import { createRoot } from 'react-dom/client';
import { HashRouter } from 'react-router';
import { initTarvikObservability } from '@/analytics/observability';
import { OverseasMarketConfigProvider } from '../ground/navigation/overseas-market-config';
import { authActions } from '../ground/session/account-session';
import { followSignOut } from '../ground/session/follow-sign-out';
import { TarvikErrorBoundary } from '../ground/window/errors/TarvikErrorBoundary';
import { refuseStrayInput } from '../ground/window/stray-input';
import { startThemeSync } from '../ground/window/theme/use-tarvik-theme';
import { followOtherWindows } from '../shared/watchlist/data/other-windows';
import { App } from './App';
import { AppErrorFallback } from './fallbacks';
import { getTarvikPreferenceSnapshot } from './shell/preference-snapshot';
import { firstPage } from './startup/first-page';
import { installRendererDiagnostics } from './startup/renderer-diagnostics';
import { configureApiClient, createQueryClient } from './startup/service-access';
import { reportUpdateDownloaded } from './updater/report-update-downloaded';
import { configureTarvikDesktopUpdater } from './updater/updater-client';

const OVERSEAS_MARKET_CONFIG = { enableOverseasMarkets: true };

initTarvikObservability({ getPreferences: getTarvikPreferenceSnapshot });
configureTarvikDesktopUpdater(reportUpdateDownloaded);
installRendererDiagnostics();
configureApiClient();
// Not awaited, so a slow session check holds up none of the steps below.
void authActions.checkAuth();
startThemeSync();
refuseStrayInput();
followSignOut();
const queryClient = createQueryClient();
followOtherWindows(queryClient);

const root = createRoot(document.getElementById('root')!);
/**
 * Serves as both handlers of firstPage, so the tree is rendered whether that promise is fulfilled
 * or rejected; with the first handler alone, a failed load would leave the tree unrendered.
 */
const render = () =>
  root.render(
    <TarvikErrorBoundary fallback={AppErrorFallback}>
      <OverseasMarketConfigProvider config={OVERSEAS_MARKET_CONFIG}>
        <QueryClientProvider client={queryClient}>
          <HashRouter>
            <App />
          </HashRouter>
        </QueryClientProvider>
      </OverseasMarketConfigProvider>
    </TarvikErrorBoundary>,
  );
// A page that cannot be loaded says so in its place.
firstPage.then(render, render);
