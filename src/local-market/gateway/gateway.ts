import { randomBytes } from 'node:crypto';
import { join } from 'node:path';
import type { WebSocket } from 'ws';
import {
  type GatewayData,
  type GatewayMessage,
  type GatewayRequestType,
  isRecord,
} from '@/ctp-trading/gateway';
import { SimulatedMarket } from '../market';
import { RecordFile } from '../service/record-file';
import type { TradingSite } from '../sites';
import type { Account } from './account/account';
import { openDemoAccount } from './account/demo-account';
import { Counter } from './counter';
import { DEMO_TRADING_LOGIN } from './demo-login';
import { startServer } from './link/gateway-server';
import { AccountFeed } from './messages/account-feed';
import { CatalogueFeed } from './messages/catalogue-feed';
import { orderRow, tradeRow } from './messages/order-rows';
import { createQueryHandlers } from './messages/query-handlers';
import { QuoteFeed } from './messages/quote-feed';
import type { Handlers, Push, Reply } from './messages/reply';
import { createSessionHandlers } from './messages/session-handlers';
import { createSiteHandlers } from './messages/site-handlers';
import { TradingSession } from './session/trading-session';

/** As often as the exchanges send quotes. */
const PULSE_MS = 500;

export interface GatewayOptions {
  readonly dataRoot: string;
  readonly sites: readonly TradingSite[];
  readonly host: string;
  readonly port: number;
  readonly now?: () => number;
}

export interface Gateway {
  readonly port: number;
  readonly token: string;
  close(): Promise<void>;
}

/** A broker's front on the simulated market, for one terminal at a time. */
export async function startGateway(options: GatewayOptions): Promise<Gateway> {
  const { now = Date.now, sites } = options;
  const market = new SimulatedMarket();
  const records = new RecordFile(join(options.dataRoot, 'account.json'));
  const accounts = records.table<Account>('accounts');

  let client: WebSocket | undefined;
  const push: Push = (type, data, reqId = '') => send(type, data, reqId);
  const send = (type: string, data: GatewayData, reqId: string) =>
    client?.send(JSON.stringify({ type, req_id: reqId, data }));

  const counter = new Counter({
    market,
    now,
    account: accounts.get(DEMO_TRADING_LOGIN.userId) ?? openDemoAccount(market, now()),
    save: (account) => accounts.set(account.userId, account),
    reports: {
      order: (order) => push('order.update', orderRow(order, counter.account)),
      trade: (trade) =>
        push('trade.update', { ...tradeRow(trade, counter.account), event_source: 'realtime' }),
    },
  });
  counter.turnDay();
  const accountFeed = new AccountFeed(counter);
  const catalogueFeed = new CatalogueFeed(counter);
  const session = new TradingSession({ counter, accountFeed, catalogueFeed, push });
  const quoteFeed = new QuoteFeed(counter, session, push);

  const handlers: Partial<Handlers<GatewayRequestType>> = {
    ...createSiteHandlers(sites, session),
    ...createSessionHandlers({ counter, session, sites }),
    ...createQueryHandlers({ counter, session, accountFeed, catalogueFeed }),
    ...quoteFeed.handlers,
  };

  function answer(text: string): void {
    const request = readRequest(text);
    if (!request) return;
    const { type, req_id: reqId = '', data = {} } = request;
    const reply: Reply = {
      ack: (fields = {}) => send(`${type}.ack`, { success: true, ...fields }, reqId),
      refuse: ({ code, message }, fields = {}) =>
        send(`${type}.ack`, { success: false, error: { code, message }, ...fields }, reqId),
      push: (pushType, row) => push(pushType, row, reqId),
    };
    const handler = handlers[type as GatewayRequestType];
    if (!handler) {
      reply.refuse({ code: 'UNKNOWN_REQUEST', message: `${type} is not known here` });
      return;
    }
    void handler(data, reply);
  }

  const token = randomBytes(24).toString('hex');
  const server = await startServer({
    host: options.host,
    port: options.port,
    token,
    onClient: (socket) => {
      client = socket;
      socket.on('message', (bytes) => answer(bytes.toString()));
      socket.once('close', () => {
        client = undefined;
        quoteFeed.forgetSubscriptions();
      });
      session.resume();
    },
    onControl: (socket) => socket.close(),
  });

  const pulse = setInterval(() => {
    counter.turnDay();
    counter.orders.serveRestingOrders();
    quoteFeed.pushQuotes();
  }, PULSE_MS);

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

function readRequest(text: string): GatewayMessage | undefined {
  try {
    const message: unknown = JSON.parse(text);
    if (isRecord(message) && typeof message.type === 'string') return message as unknown as GatewayMessage;
  } catch {
    // Told below.
  }
  console.error('A message could not be read');
  return undefined;
}
