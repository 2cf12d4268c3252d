/*
 * Starts the renderer: imports and calls with side effects come first, then React is mounted on
 * the `root` element. The tree waits for `firstPage` to settle and is rendered whether that
 * succeeds or fails. The logger import stands first because modules are evaluated in import order,
 * so it has run before the modules after it are loaded.
 */
import './startup/configure-logger';
import { QueryClientProvider } from '@tanstack/react-query';
import { createRoot } from 'react-dom/client';
import { HashRouter } from 'react-router';
import { initTarvikObservability } from '@/analytics/observability';
import { authActions } from './account/session/account-session';
import { followSignOut } from './account/session/follow-sign-out';
import { App } from './app/App';
import { AppErrorFallback } from './errors/fallbacks';
import { TarvikErrorBoundary } from './errors/TarvikErrorBoundary';
import { OverseasMarketConfigProvider } from './page-runtime/overseas-market-config';
import { getTarvikPreferenceSnapshot } from './shell/preference-snapshot';
import { firstPage } from './startup/first-page';
import { installRendererDiagnostics } from './startup/renderer-diagnostics';
import { configureApiClient, createQueryClient } from './startup/service-access';
import { startThemeSync } from './theme/use-tarvik-theme';
import { reportUpdateDownloaded } from './updater/report-update-downloaded';
import { configureTarvikDesktopUpdater } from './updater/updater-client';

const OVERSEAS_MARKET_CONFIG = { enableOverseasMarkets: true };

initTarvikObservability({ getPreferences: getTarvikPreferenceSnapshot });
configureTarvikDesktopUpdater(reportUpdateDownloaded);
installRendererDiagnostics();
configureApiClient();
// Not awaited, so the sign-in check runs alongside the rest of the startup and the first render
// does not wait for it.
void authActions.checkAuth();
startThemeSync();
followSignOut();

const root = createRoot(document.getElementById('root')!);
/**
 * Passed as both handlers of one promise, so it runs once and `createQueryClient()` inside it
 * makes a single client.
 */
const render = () =>
  root.render(
    <TarvikErrorBoundary fallback={AppErrorFallback}>
      <OverseasMarketConfigProvider config={OVERSEAS_MARKET_CONFIG}>
        <QueryClientProvider client={createQueryClient()}>
          <HashRouter>
            <App />
          </HashRouter>
        </QueryClientProvider>
      </OverseasMarketConfigProvider>
    </TarvikErrorBoundary>,
  );
// A page that cannot be loaded says so in its place.
firstPage.then(render, render);
