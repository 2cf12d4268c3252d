import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { REFERENCE_PATHS } from '@/http/reference/reference-contract';
import { startLocalService } from '@/local-market/service/local-service';
import { ServiceClient } from '@/local-market/service/testing/service-client';
import {
  createStrategyRuntimeOrderDraft,
  type StrategyOrder,
} from '@/renderer/pages/strategy-builder/order/create-order-draft';
import { BuilderStrategySession } from '@/renderer/pages/strategy-builder/session/BuilderStrategySession';
import { buildAnalysisLegsFromOrderTicket } from '@/renderer/shared/order-tickets/figures/analysis-legs';
import { buildPlaceOrderInputsFromOrderTicket } from '@/renderer/shared/order-tickets/ticket/ticket-orders';
import { OrderTicketStrategySession } from '@/renderer/shared/payoff/sessions/OrderTicketStrategySession';
import { createSessionStore } from '@/renderer/shared/payoff/sessions/session-store';
import type { CombinationQuote } from '@/renderer/shared/trading/instruments/synthetic-quote';
import {
  findProductProfile,
  normalizeProductProfile,
  type ProductProfile,
} from '@/shared-core/products/product-profile';
import { StrategyDefinition, strategyRegistries } from '@/strategy-core/definitions/catalog';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import type { EquityItem } from '@/strategy-core/strategy/equity-item';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import { MORNING, openBroker } from './broker';
import { complete, takeOverTime } from './fake-time';
import { openTerminal, type Terminal } from './terminal';

/** What is built, what the ticket shows and what reaches the broker are the same contracts, sides and lots. */

let profiles: ProductProfile[];
let markets: Map<string, MarketDataDto>;
let terminal: Terminal;

const PRODUCTS = ['IF', 'CU', 'M', 'TA'];
const FUND = '510050';

beforeAll(async () => {
  vi.spyOn(Date, 'now').mockReturnValue(MORNING);
  const dataFolder = mkdtempSync(join(tmpdir(), 'strategies-'));
  const service = await startLocalService({ dataFolder, now: () => MORNING, deliverSms: () => {} });
  const client = new ServiceClient(service);
  const get = async (path: string) => (await client.call('GET', path)).result;
  profiles = (await get(REFERENCE_PATHS.productProfiles)).flatMap(
    (item: object) => normalizeProductProfile(item) ?? [],
  );
  markets = new Map();
  for (const product of [...PRODUCTS, FUND]) {
    const months = profileOf(product).availableExpirations.map(({ exp }) => exp);
    markets.set(product, await get(`dto/${product}?exps=${months}`));
  }
  await service.close();
  rmSync(dataFolder, { recursive: true });
  vi.restoreAllMocks();

  takeOverTime(MORNING);
  const broker = await openBroker();
  terminal = openTerminal(broker);
  await terminal.login();
}, 60_000);
afterAll(() => {
  terminal.close();
  vi.useRealTimers();
});

const profileOf = (product: string) => findProductProfile(profiles, product)!;

function build(product: string, definitionId: number, lots = 1) {
  const session = new BuilderStrategySession();
  const productProfile = profileOf(product);
  const activeExpiration = productProfile.frontMonthExp;
  session.shared.setSurroundings({ activeProfile: productProfile });
  session.sync({ productProfile, definitionId, activeExpiration, marketDataDto: markets.get(product) });
  const items = session.shared.helpers.getCurrentStrategy()?.openItems ?? [];
  for (const item of items) item.quantity *= lots;
  const [{ state }] = terminal.windows;
  const draft = createStrategyRuntimeOrderDraft({
    items,
    profile: productProfile,
    activeExpiration,
    instruments: state.instruments,
    products: state.products,
    resolveMarket: (instrumentId) => readTick(markets.get(product)!, instrumentId),
  });
  return { items, draft, metrics: session.shared.store.getState().computed.metrics };
}

/** The figures of the ticket's analysis. */
function analyse(product: string, { ticket, ...legs }: StrategyOrder) {
  const session = new OrderTicketStrategySession(createSessionStore());
  const activeProfile = profileOf(product);
  session.shared.setSurroundings({ activeProfile });
  session.sync({
    ...buildAnalysisLegsFromOrderTicket({ ticket, ...legs }),
    activeProfile,
    activeExpiration: activeProfile.frontMonthExp,
    marketDataDto: markets.get(product),
  });
  return session.shared.store.getState().computed.metrics;
}

/** What the exchange says of a contract at the moment of the builder's market. */
function readTick({ context }: MarketDataDto, instrumentId: string): CombinationQuote | undefined {
  const chains = Object.values(context.i.c ?? {}).flat() as { s: Record<string, { c: Quoted; p: Quoted }> }[];
  const options = chains.flatMap(({ s }) => Object.values(s).flatMap(({ c, p }) => [c, p]));
  const quote = [...context.i.i, ...options].find(({ cc }) => cc === instrumentId);
  if (!quote) return undefined;
  const [lastPrice, bidPrice1, askPrice1] = [quote.l, quote.b, quote.a].map((price) => Number(price ?? 0));
  return { instrumentId, volume: 1, bidVolume1: 1, askVolume1: 1, lastPrice, bidPrice1, askPrice1 };
}

type Quoted = Partial<Record<'cc' | 'l' | 'b' | 'a', string | number | null>>;

type Contract = [code: string, lots: number];
const inOrder = (contracts: Contract[]) => contracts.sort(([a], [b]) => a.localeCompare(b));

/** What the front was asked to trade since then. */
const readRequests = (since: number) =>
  terminal.requests.slice(since).flatMap(({ type, data }): Contract[] => {
    if (type !== 'order.new') return [];
    const { instrument_id, direction, volume } = data as Record<'instrument_id' | 'direction', string> & {
      volume: number;
    };
    return [[instrument_id, direction === 'BUY' ? volume : -volume]];
  });

it('are ordered with all their lots', () => {
  for (const [{ id, template }] of strategyRegistries) {
    if (!template?.items.length) continue;
    const { items, draft } = build('M', id, 10);
    if (!draft.ok) throw new Error(draft.message);
    const orders = buildPlaceOrderInputsFromOrderTicket(draft.ticket);
    const sent = orders.ok ? orders.orders.map(({ input }) => input.volume) : [];
    expect([id, sent]).toEqual([id, items.map(({ quantity }) => Math.abs(quantity))]);
  }
});

it.each(PRODUCTS)('are ordered as they were built: %s', async (product) => {
  const [{ invoke }] = terminal.windows;
  for (const [{ id, name, template }] of strategyRegistries) {
    if (!template?.items.length) continue;
    const { items, draft, metrics } = build(product, id);
    if (!draft.ok) throw new Error(`${name}: ${draft.message}`);
    const { ticket } = draft;
    const built = items.map(
      (item): Contract => [(item as OptionItem | EquityItem).instrument.quote.contract_code, item.quantity],
    );
    const shown = ticket.legs.map(
      (leg): Contract => [
        leg.instrumentId,
        (leg.side === 'buy' ? 1 : -1) * leg.ratioQuantity * ticket.quantity,
      ],
    );
    const orders = buildPlaceOrderInputsFromOrderTicket(ticket);
    const since = terminal.requests.length;
    const sent = orders.ok ? orders.orders : [];
    await complete(Promise.all(sent.map(({ input }) => invoke({ type: 'place-order', input }))));
    expect([name, inOrder(shown), inOrder(readRequests(since))]).toEqual([name, inOrder(built), built]);
    expect([name, analyse(product, draft)]).toEqual([name, metrics]);
  }
});

it('are ordered under the codes of the front, however the service writes them', () => {
  const readIds = () => {
    const { draft } = build('M', StrategyDefinition.coveredCall.id);
    return draft.ok ? draft.ticket.legs.map(({ instrumentId }) => instrumentId) : draft.message;
  };
  const ids = readIds();
  const market = markets.get('M')!;
  const inCapitals = JSON.parse(JSON.stringify(market), (key, value) =>
    key === 'cc' ? value.toUpperCase().replaceAll('-', '') : value,
  );
  markets.set('M', inCapitals);
  expect(readIds()).toEqual(ids);
  markets.set('M', market);
});

it('are refused on a fund, with the reason', () => {
  const { draft } = build(FUND, 2);
  expect(draft).toMatchObject({ ok: false, message: '50ETF 期权不在期货柜台交易' });
});
