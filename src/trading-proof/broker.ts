import { vi } from 'vitest';
import type { Account } from '@/local-market/gateway/account/account';
import { openAccount, openDemoAccount } from '@/local-market/gateway/account/demo-account';
import { Counter } from '@/local-market/gateway/counter';
import { NEW_TRADING_LOGIN } from '@/local-market/gateway/demo-login';
import type { Fault } from '@/local-market/gateway/faults/fault';
import { Front } from '@/local-market/gateway/front';
import { startServer } from '@/local-market/gateway/link/gateway-server';
import { SimulatedMarket } from '@/local-market/market/simulated-market';
import { SITES } from '@/local-market/sites';

const PULSE_MS = 500;

/** An ordinary trading morning. */
export const MORNING = Date.parse('2026-12-10T10:05:00+08:00');
/** Of the next trading day; not all exchanges are open. */
export const EVENING = Date.parse('2026-12-10T21:10:00+08:00');

/** Few products are enough, and make short lists. Their price steps go from 0.005 to 10. */
export const market = new SimulatedMarket();
Object.assign(market, {
  products: market.products.filter(({ code }) => ['RB', 'M', 'CU', 'IF', 'TA', 'AU', 'T'].includes(code)),
});
const demoAccount = openDemoAccount(market, MORNING);

const NO_REPORTS = { order: () => {}, trade: () => {}, cancelRejected: () => {} };

export type Broker = Awaited<ReturnType<typeof openBroker>>;

/** The simulated broker over its real link, with a view of its own book. */
export async function openBroker(firstAccount: Account = demoAccount) {
  let account = firstAccount;
  let stoppedAt: number | undefined;
  const now = () => stoppedAt ?? Date.now();
  const save = (saved: Account) => {
    account = saved;
  };
  const findAccount = (userId: string) =>
    userId === NEW_TRADING_LOGIN.userId
      ? openAccount(market.tradingDayAt(now()), NEW_TRADING_LOGIN)
      : undefined;
  const front = new Front({ market, now, sites: SITES, account, findAccount, save });
  const token = 'token-of-the-proof';
  const server = await startServer({
    host: '127.0.0.1',
    port: 0,
    token,
    onClient: (socket) => front.open(socket),
    onControl: () => {},
  });
  const pulse = setInterval(() => front.moveOn(), PULSE_MS);

  /** Knows the contracts already, which take a while to work out. */
  const reader = new Counter({ market, now, account, save: () => {}, reports: NO_REPORTS });
  return {
    token,
    port: server.port,
    contractIds: pickContracts(reader),
    /** The account as the broker has it at this moment. */
    readBook: () => {
      reader.store.update(account);
      return reader;
    },
    misbehave: (...faults: readonly Fault[]) => front.misbehave(faults),
    /** Prices stand still, so that two looks at the account's money see the same. */
    stopMarket: () => {
      stoppedAt = Date.now();
    },
    /** Goes on at another time. */
    startMarket: (at: number) => {
      stoppedAt = undefined;
      vi.setSystemTime(at);
    },
    async close() {
      clearInterval(pulse);
      await server.close();
    },
  };
}

/** Of every product its main future, a spread and two options that are worth something. */
function pickContracts({ contracts, quotes, now }: Counter): string[] {
  return contracts.products.flatMap((product) => {
    const month = market.mainUnderlying(product, now());
    const all = [...contracts.ofProduct(product, now()).values()];
    const spread = all.find((contract) => contract.kind === 'spread' && contract.near.id === month?.code);
    const options = all.filter(
      (contract) => contract.kind === 'option' && quotes.of(contract, now()).last > 20 * contract.tick,
    );
    return [month?.code, spread?.id, options[0]?.id, options.at(-1)?.id].filter((id) => id !== undefined);
  });
}
