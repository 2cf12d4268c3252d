import { randomBytes } from 'node:crypto';
import { join } from 'node:path';
import { SimulatedMarket } from '../market/simulated-market';
import { RecordFile } from '../service/record-file';
import type { TradingSite } from '../sites';
import { ACCOUNT_LAYOUT, type Account } from './account/account';
import { openAccount, openDemoAccount } from './account/demo-account';
import { DEMO_TRADING_LOGIN, NEW_TRADING_LOGIN } from './demo-login';
import type { Fault } from './faults/fault';
import { Front } from './front';
import { answerControl } from './link/control-link';
import { startServer } from './link/gateway-server';

/** As often as the exchanges send quotes. */
const PULSE_MS = 500;

export interface GatewayOptions {
  /** The account is kept here over restarts. */
  readonly dataRoot: string;
  readonly sites: readonly TradingSite[];
  readonly host: string;
  readonly port: number;
  readonly faults?: readonly Fault[];
  readonly now?: () => number;
  readonly market?: SimulatedMarket;
}

export interface Gateway {
  readonly port: number;
  readonly token: string;
  close(): Promise<void>;
}

/** A broker's front on the simulated market, for one terminal at a time. */
export async function startGateway(options: GatewayOptions): Promise<Gateway> {
  const { dataRoot, sites, host, port, faults = [], now = Date.now } = options;
  const { market = new SimulatedMarket() } = options;
  const records = new RecordFile(join(dataRoot, 'account.json'));
  const accounts = records.table<Account>('accounts');
  const save = (account: Account) => accounts.set(account.userId, account);
  const findAccount = (userId: string) => {
    const stored = accounts.get(userId);
    if (stored?.layout === ACCOUNT_LAYOUT) return stored;
    if (userId === DEMO_TRADING_LOGIN.userId) return openDemoAccount(market, now());
    return userId === NEW_TRADING_LOGIN.userId
      ? openAccount(market.tradingDayAt(now()), NEW_TRADING_LOGIN)
      : undefined;
  };
  const account = findAccount(DEMO_TRADING_LOGIN.userId)!;
  save(account);
  const front = new Front({ market, now, sites, account, findAccount, save });
  front.misbehave(faults);

  const token = randomBytes(24).toString('hex');
  const server = await startServer({
    host,
    port,
    token,
    onClient: (socket) => front.open(socket),
    onControl: (socket) => answerControl(socket, front),
  });
  const pulse = setInterval(() => front.moveOn(), PULSE_MS);

  return {
    port: server.port,
    token,
    async close() {
      clearInterval(pulse);
      await server.close();
      await records.flush();
    },
  };
}
