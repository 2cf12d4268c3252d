// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { OrdersEndWithAccount } from '@/renderer/app/trading/OrdersEndWithAccount';
import { LightChartCtpOrderAction } from '@/renderer/pages/light-chart/chain/LightChartCtpOrderAction';
import { useOptionChainSelection } from '@/renderer/pages/light-chart/chain/use-option-chain-selection';
import { usePageOrder } from '@/renderer/pages/light-chart/chain/use-page-order';
import { useStrategyTrade } from '@/renderer/pages/light-chart/chain/use-strategy-trade';
import { type LightChartSymbol, useTradedLegs } from '@/renderer/pages/light-chart/page-contract';
import { endPageOrders } from '@/renderer/shared/order-tickets/ticket/page-orders';
import { ctpFlowCoordinator } from '@/renderer/shared/trading/flow/ctp-flow-coordinator';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { pass, waitUntil } from './fake-time';
import { type ShownDesk, showDesk } from './shown-desk';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('@/components/toast/toast', () => {
  const kinds = ['success', 'info', 'warning', 'error', 'loading', 'dismiss'];
  return { toast: Object.assign(() => {}, Object.fromEntries(kinds.map((kind) => [kind, () => {}]))) };
});
vi.mock('@/renderer/shared/products/product-runtime', () => ({ useProductProfiles: () => [] }));

const symbolOf = (productUnd: string): LightChartSymbol => ({
  profile: {
    productUnd,
    productAlias: productUnd,
    exchange: 'DCE',
    availableExpirations: [],
  } as unknown as ProductProfile,
  expiry: '202705',
  code: `${productUnd}202705`,
});
const NO_CHAIN = { getSnapshot: () => null, subscribe: () => () => {} };

let desk: ShownDesk;
let legs: ReturnType<typeof useOptionChainSelection>;
let trade: ReturnType<typeof useStrategyTrade>;
/** Shows the product's page, or another one. */
let turnTo: (productUnd: string | undefined) => void;

function Window() {
  const [productUnd, setProductUnd] = useState<string | undefined>('M');
  turnTo = setProductUnd;
  return (
    <>
      <OrdersEndWithAccount />
      {productUnd && <Page productUnd={productUnd} />}
    </>
  );
}

function Page({ productUnd }: { productUnd: string }) {
  const symbol = symbolOf(productUnd);
  const order = usePageOrder(symbol);
  legs = useOptionChainSelection(symbol, order);
  trade = useStrategyTrade(symbol.profile, order);
  return <LightChartCtpOrderAction symbol={symbol} order={order} source={NO_CHAIN} />;
}

/** Two options of the month with buyers and sellers, at prices that stand still. */
function findOptions(strike = 3000) {
  const { contracts, quotes, now } = desk.broker.readBook();
  return (['C', 'P'] as const).map((optionType) => {
    const id = `m2705-${optionType}-${strike}`;
    const { bids, asks } = quotes.of(contracts.find(id, now())!, now());
    return { optionType, quote: { contract_code: id, bid: bids[0]!.price, ask: asks[0]!.price } };
  }) as [Option, Option];
}
type Option = { optionType: 'C' | 'P'; quote: { contract_code: string; bid: number; ask: number } };

const click = (columnKey: 'bid' | 'ask', { optionType, quote }: Option) =>
  act(() => legs.toggleOptionLeg({ columnKey, optionType, strike: 3000, quote: quote as never }));
/** Bought at 3100. */
const onto = ({ optionType, quote }: Option) =>
  ({ columnKey: 'ask', optionType, strike: 3100, quote: quote as never }) as const;
const picked = () => legs.picked.optionLegs.map(({ orderSide, contract_code }) => [orderSide, contract_code]);
const send = () => fireEvent.click(screen.getByRole('button', { name: /^提交 \d 个合约/ }));
const type = (field: HTMLElement, text: string) => {
  fireEvent.focus(field);
  fireEvent.change(field, { target: { value: text } });
  fireEvent.blur(field);
};
const countOrders = () => desk.broker.readBook().account.orders.length;

beforeEach(async () => {
  desk = await showDesk([], <Window />);
  desk.broker.stopMarket();
});
afterEach(() => {
  endPageOrders();
  return desk.close();
});

it('sends the picked contracts with their sides, lots and prices, and nothing else', async () => {
  const [call, put] = findOptions();
  const before = countOrders();
  click('bid', call);
  click('ask', put);
  click('ask', call);
  expect(picked()).toEqual([
    ['buy', put.quote.contract_code],
    ['buy', call.quote.contract_code],
  ]);
  click('bid', put);
  await pass(1000);
  type(screen.getByLabelText('策略笔数'), '2');
  type(screen.getByLabelText(`${put.quote.contract_code} 比例`), '3');
  const dear = put.quote.ask + 5;
  type(screen.getByLabelText(`${put.quote.contract_code} 委托价格`), String(dear));
  expect(useTradedLegs.getState().optionLegs.map(({ price, quantity }) => [price, quantity])).toEqual([
    [call.quote.ask, 2],
    [dear, 6],
  ]);
  send();
  await pass(1000);
  const sent = desk.broker.readBook().account.orders.slice(before);
  expect(
    sent.map((order) => [order.contractId, order.side, order.offset, order.volume, order.price]),
  ).toEqual([
    [call.quote.contract_code, 'BUY', 'OPEN', 2, call.quote.ask],
    [put.quote.contract_code, 'SELL', 'OPEN', 6, dear],
  ]);
});

it('leaves an order alone while it awaits its answer, and begins the next one empty', async () => {
  const [call, put] = findOptions();
  click('ask', call);
  await pass(500);
  desk.broker.misbehave({ kind: 'hang', ms: 1000 });
  send();
  await pass(500);
  click('bid', put);
  click('ask', call);
  expect(picked()).toEqual([['buy', call.quote.contract_code]]);
  await pass(1000);
  expect([picked(), useTradedLegs.getState().optionLegs]).toEqual([[], []]);
  click('bid', put);
  expect(picked()).toEqual([['sell', put.quote.contract_code]]);
});

it('takes a proposed strategy at the prices of the exchange, and no lots that were typed for other legs', async () => {
  const [call, put] = findOptions();
  click('ask', call);
  await pass(500);
  type(screen.getByLabelText('策略笔数'), '4');
  const [leg] = legs.picked.optionLegs;
  const { contract_code } = put.quote;
  act(() =>
    trade({
      optionLegs: [{ ...leg!, id: 'proposed', optionType: 'P', contract_code, price: 1, quantity: 2 }],
      underlyingLegs: [],
    }),
  );
  await pass(500);
  send();
  await pass(1000);
  expect(desk.broker.readBook().account.orders.at(-1)).toMatchObject({
    contractId: contract_code,
    volume: 2,
    price: put.quote.ask,
  });
});

it('buys the future of the month where a proposal names its product alone', async () => {
  const [call] = findOptions();
  const before = countOrders();
  click('bid', call);
  const [leg] = legs.picked.optionLegs;
  const future = { symbol: 'M', contract_code: 'M', productUnd: 'M', expiration: '202705' };
  act(() =>
    trade({
      optionLegs: [leg!],
      underlyingLegs: [{ ...future, id: 'future', orderSide: 'buy', quantity: 1, price: 1 }],
    }),
  );
  await pass(1000);
  send();
  await pass(1000);
  const sent = desk.broker.readBook().account.orders.slice(before);
  expect(sent.map(({ contractId, side }) => [contractId, side]).sort()).toEqual([
    ['m2705', 'BUY'],
    [call.quote.contract_code, 'SELL'],
  ]);
});

it('keeps the ticket through a broken link and a look at another page, and for no other product or account', async () => {
  const [call, put] = findOptions();
  click('ask', call);
  await pass(500);
  type(screen.getByLabelText('策略笔数'), '4');
  desk.broker.misbehave({ kind: 'lose-trader', ms: 10_000 });
  await pass(5000);
  click('bid', put);
  expect([picked().length, ctpFlowCoordinator.getState().loginIntent]).toEqual([1, null]);
  await pass(15_000);
  act(() => turnTo(undefined));
  act(() => turnTo('M'));
  expect(screen.getByLabelText<HTMLInputElement>('策略笔数').value).toBe('4');
  send();
  await pass(1000);
  expect(desk.broker.readBook().account.orders.at(-1)).toMatchObject({ volume: 4, price: call.quote.ask });

  click('ask', call);
  act(() => turnTo('RB'));
  expect(picked()).toEqual([]);
  act(() => turnTo('M'));
  expect(picked()).toEqual([]);
  click('ask', call);
  expect(picked()).toHaveLength(1);
  desk.terminal.windows[0].invoke({ type: 'logout' });
  await pass(2000);
  expect([picked(), screen.queryByRole('dialog')]).toEqual([[], null]);
});

it('orders a contract once when another leg is dragged onto it', async () => {
  const [call] = findOptions();
  const [target] = findOptions(3100);
  const before = countOrders();
  click('ask', call);
  act(() => legs.toggleOptionLeg(onto(target)));
  act(() => legs.onDragReplace(3000, onto(target)));
  await pass(500);
  send();
  await pass(1000);
  const sent = desk.broker.readBook().account.orders.slice(before);
  const contracts = [call, target].map(({ quote }) => quote.contract_code);
  expect(sent.map(({ contractId, volume }) => [contractId, volume])).toEqual(contracts.map((id) => [id, 1]));
});

it('drops the picked legs when another trading day begins', async () => {
  click('ask', findOptions()[0]);
  expect(picked()).toHaveLength(1);
  desk.broker.startMarket(Date.parse('2026-12-10T21:01:00+08:00'));
  expect(await waitUntil(() => picked().length === 0)).toBe(true);
});

it('moves a leg to another strike, with the lots that were typed for it', async () => {
  const [call] = findOptions();
  click('ask', call);
  await pass(500);
  type(screen.getByLabelText('策略笔数'), '2');
  type(screen.getByLabelText(`${call.quote.contract_code} 比例`), '3');
  const [target] = findOptions(3100);
  act(() => legs.onDragReplace(3000, onto(target)));
  await pass(500);
  send();
  await pass(1000);
  expect(desk.broker.readBook().account.orders.at(-1)).toMatchObject({
    contractId: target.quote.contract_code,
    side: 'BUY',
    volume: 6,
    price: target.quote.ask,
  });
});
