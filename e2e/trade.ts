import type { Page } from 'playwright-core';
import type { ElectronApi } from '@/bridge';
import type { Settlement } from '@/ctp-trading/records/session';
import { DEMO_TRADING_LOGIN } from '@/local-market/gateway/demo-login';
import { SITES } from '@/local-market/sites';

/** What every window of the app has; functions that run in a page see it there. */
declare const electronAPI: ElectronApi;

const { userId, password } = DEMO_TRADING_LOGIN;

/** Logs in to the demo trading account without any dialog; through a relay on another port when there is one. */
export function logInToTrading(page: Page, relayPort?: number): Promise<void> {
  return page.evaluate(
    async ({ port, ...login }) => {
      // The gateway starts behind the window.
      let endpoint = electronAPI.getCtpRuntimeEndpoint();
      while (!endpoint.port) {
        await new Promise((resolve) => setTimeout(resolve, 50));
        endpoint = electronAPI.getCtpRuntimeEndpoint();
      }
      await electronAPI.invokeCtp({ type: 'connect', host: endpoint.host, port: port ?? endpoint.port });
      await new Promise<void>((resolve, reject) => {
        let message: unknown;
        const fail = () => reject(new Error(`No trading login: ${message}`));
        setTimeout(fail, 60_000);
        electronAPI.onCtpStatePatch(({ changes }) => {
          for (const [field, change] of changes) {
            if (!('value' in change)) continue;
            const { value } = change;
            if (field === 'statusMessage') message = value;
            if (field === 'statusCode' && value === 'login-refused') fail();
            if (field === 'settlement' && (value as Settlement).visible) {
              electronAPI.sendCtp({ type: 'confirm-settlement' });
            }
            if (field === 'isLoggedIn' && value) resolve();
          }
        });
        electronAPI.sendCtp({ type: 'login', ...login });
      });
    },
    { userId, password, siteId: SITES[0]!.siteId, port: relayPort },
  );
}
