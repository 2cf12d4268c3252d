import { loadMqttModule } from '@/shared-realtime/realtime-mqtt-client';
import market from '../../pages/market/market.page';
import { createCodeLoader } from './code-loader';
import { preloadPage } from './page-views';

export const loadAppShell = createCodeLoader(() => import('../../app/shell/AppShell'));

/** Has what the first page after a sign-in needs at hand before its route is opened. */
export const preloadMarketRoute = (): Promise<unknown> =>
  Promise.all([loadAppShell(), preloadPage(market.path), loadMqttModule()]);
