// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { marketApi } from '@/http/market/market-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { StrategyDefinition as Kind } from '@/strategy-core/definitions/catalog';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { createMarketData, freezeClock, JULY, JUNE } from '@/strategy-core/test-market';
import { useStrategyBuilderSession } from './use-strategy-builder-session';

const MONTHS = [
  { exp: '202506', expDate: '20250625' },
  { exp: '202507', expDate: '20250725' },
];
const PROFILE = { productUnd: 'CU', productOpt: 'CU', productAlias: '沪铜', availableExpirations: MONTHS };
const AUGUST = { ...JULY, symbol: 'CU2508', exp: '250825' };

let thaw: () => void;
const setClock = (time: string) => {
  thaw?.();
  thaw = freezeClock(time);
  vi.setSystemTime(time);
};
let answer: MarketDataDto | null | Error;

beforeEach(() => {
  setClock('2025-05-26T15:00:00+08:00');
  answer = createMarketData();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(marketApi, 'getMarketDto').mockImplementation(async () => {
    if (answer instanceof Error) throw answer;
    return answer as never;
  });
});
afterEach(() => {
  thaw();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function open(change: Partial<Parameters<typeof useStrategyBuilderSession>[0]> = {}) {
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  const initialProps = {
    productProfile: PROFILE as ProductProfile,
    definitionId: Kind.bullCallSpread.id,
    activeExpiration: '202506',
    ...change,
  };
  const hook = renderHook(useStrategyBuilderSession, {
    initialProps,
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  });
  const legs = () => hook.result.current.strategyState.openItems.map((item) => [item.symbol, item.quantity]);
  const rerender = (props: Partial<typeof initialProps>) => hook.rerender({ ...initialProps, ...props });
  const refresh = () => act(() => hook.result.current.refresh().catch(() => {}));
  return { hook, legs, rerender, refresh };
}

const TEMPLATE = [
  ['CU:250625:C:100', 1],
  ['CU:250625:C:105', -1],
];

it('keeps what was built through new quotes, failed loads and new lists of months', async () => {
  const { hook, legs, rerender, refresh } = open();
  await waitFor(() => expect(hook.result.current.isInitialized).toBe(true));
  expect(legs()).toEqual(TEMPLATE);
  const [bought, sold] = hook.result.current.strategyState.openItems as never[];
  act(() => {
    hook.result.current.handleOptionStrikeChange(sold!, 110);
    hook.result.current.handleOptionBasisChange(bought!, 7);
    hook.result.current.handleOptionExpirationChange(sold!, '250725');
  });
  const built = [TEMPLATE[0], ['CU:250725:C:110', -1]];
  expect(legs()).toEqual(built);
  expect(hook.result.current.newLegExpiration).toBe('202506');

  answer = createMarketData([{ ...JUNE, last: 103 }, JULY]);
  const { renderVersion } = hook.result.current;
  await refresh();
  await waitFor(() => expect(hook.result.current.strategyState.underlyingPrice).toBe(103));
  expect(hook.result.current.renderVersion).toBeGreaterThan(renderVersion);

  const unreadable = { context: { ...createMarketData().context, r: null } } as never;
  for (const failure of [new Error('offline'), unreadable]) {
    answer = failure;
    await refresh();
    await waitFor(() =>
      expect(hook.result.current.dtoStatus.error).toBe(answer === unreadable ? null : answer),
    );
    expect(hook.result.current.error).toBe('更新市场数据失败');
  }

  answer = createMarketData([{ ...JUNE, last: 104 }, JULY, AUGUST]);
  const availableExpirations = [...MONTHS, { exp: '202508', expDate: '20250825' }];
  rerender({ productProfile: { ...PROFILE, availableExpirations } as ProductProfile });
  expect(legs()).toEqual(built);
  await waitFor(() => expect(hook.result.current.strategyState.underlyingPrice).toBe(104));
  expect(hook.result.current.optionExpirationChoices).toHaveLength(3);
  expect([legs(), hook.result.current.error]).toEqual([built, undefined]);
  expect(hook.result.current.currentStrategy?.items[0]?.basis).toBe(7);
});

it('moves several legs at once, and keeps the typed cost of one that stands at the last strike', async () => {
  const { hook, legs } = open();
  await waitFor(() => expect(hook.result.current.isInitialized).toBe(true));
  const [bought, sold] = hook.result.current.strategyState.openItems as never[];
  act(() => {
    hook.result.current.handleOptionStrikeChange(sold!, 120);
    hook.result.current.handleOptionBasisChange(sold!, 7);
    hook.result.current.handleOptionStrikesChange(
      new Map<never, number>([
        [bought!, 110],
        [sold!, 120],
      ]),
    );
  });
  expect(legs().map(([symbol]) => symbol)).toEqual(['CU:250625:C:110', 'CU:250625:C:120']);
  expect(hook.result.current.currentStrategy?.items[1]?.basis).toBe(7);
});

it('moves all legs by one step, also where strikes are fractions', async () => {
  answer = createMarketData([{ ...JUNE, last: 3.15, strikes: [2.9, 3, 3.1, 3.2, 3.3, 3.4] }, JULY]);
  const { hook, legs } = open();
  await waitFor(() => expect(hook.result.current.isInitialized).toBe(true));
  const items = hook.result.current.strategyState.openItems as never[];
  act(() => {
    for (const [index, strike] of [3, 3.2].entries()) {
      hook.result.current.handleOptionStrikeChange(items[index]!, strike);
    }
    const step = 3.1 - 3;
    hook.result.current.handleOptionStrikesChange(
      new Map<never, number>([
        [items[0]!, 3 + step],
        [items[1]!, 3.2 + step],
      ]),
    );
  });
  expect(legs().map(([symbol]) => symbol)).toEqual(['CU:250625:C:3.1', 'CU:250625:C:3.3']);
});

it('shows as wide a range of prices as the month may see to which the legs have moved', async () => {
  const { hook } = open();
  await waitFor(() => expect(hook.result.current.isInitialized).toBe(true));
  act(() => {
    for (const leg of [...hook.result.current.strategyState.openItems] as never[]) {
      hook.result.current.handleOptionExpirationChange(leg, '250725');
    }
  });
  const { hook: inJuly } = open({ activeExpiration: '202507' });
  await waitFor(() => expect(inJuly.result.current.isInitialized).toBe(true));
  const getPrices = ({ result }: typeof hook) => result.current.tableData?.rows.map(({ price }) => price);
  expect(getPrices(hook)).toEqual(getPrices(inJuly));
});

it('stays on the last prices of a leg whose month has ended, and takes the newest once that leg has gone', async () => {
  const { hook, legs, rerender, refresh } = open({ activeExpiration: '202507' });
  await waitFor(() => expect(hook.result.current.isInitialized).toBe(true));
  const firstLeg = () => hook.result.current.strategyState.openItems[0] as never;
  act(() => void hook.result.current.handleOptionExpirationChange(firstLeg(), '250625'));
  const kept = [
    ['CU:250725:C:107.5', -1],
    ['CU:250625:C:102.5', 1],
  ];
  expect(legs()).toEqual(kept);
  setClock('2025-06-25T21:05:00+08:00');
  answer = createMarketData([JUNE, { ...JULY, volatility: 0.3 }]);
  await refresh();
  await waitFor(() => expect(hook.result.current.missingLegs).toMatch(/ 已到期，请删除该合约或更改到期月$/));
  setClock('2025-06-26T09:05:00+08:00');
  answer = createMarketData([{ ...JULY, last: 108 }]);
  await refresh();
  rerender({
    productProfile: { ...PROFILE, availableExpirations: MONTHS.slice(1) } as ProductProfile,
    activeExpiration: '202507',
  });
  await waitFor(() => expect(hook.result.current.missingLegs).toMatch(/ 已到期，以下为到期前的行情/));
  expect([legs(), hook.result.current.strategyState.underlyingPrice]).toEqual([kept, 100]);

  expect(hook.result.current.newLegExpiration).toBe('202507');
  act(() => hook.result.current.handleAddOption({ kind: 'option', optionType: 'P' as never, quantity: 1 }));
  expect(legs().at(-1)).toEqual(['CU:250725:P:102.5', 1]);
  const ended = hook.result.current.strategyState.openItems[1]!;
  act(() => hook.result.current.handleRemoveStrategyItem(ended));
  expect(hook.result.current).toMatchObject({
    missingLegs: undefined,
    strategyState: { underlyingPrice: 108 },
  });
});

it('stays on the last prices while nobody has traded the underlying yet, and says so', async () => {
  const { hook, refresh } = open();
  await waitFor(() => expect(hook.result.current.isInitialized).toBe(true));
  answer = createMarketData([{ ...JUNE, last: 0 }, JULY]);
  await refresh();
  await waitFor(() => expect(hook.result.current.missingLegs).toBe('缺少 cu2506 的行情，以下为此前的行情'));
  expect(hook.result.current.strategyState.underlyingPrice).toBe(100);
  expect(hook.result.current.profitStats?.chanceOfProfit).not.toBe('0%');
  answer = createMarketData([{ ...JUNE, last: 104 }, JULY]);
  await refresh();
  await waitFor(() => expect(hook.result.current.strategyState.underlyingPrice).toBe(104));
  expect(hook.result.current.missingLegs).toBeUndefined();

  const [leg] = hook.result.current.strategyState.openItems as never[];
  act(() => void hook.result.current.handleOptionExpirationChange(leg!, '250725'));
  answer = createMarketData([JUNE, { ...JULY, last: 0 }]);
  await refresh();
  await waitFor(() => expect(hook.result.current.missingLegs).toBe('缺少 cu2507 的行情'));
  expect(hook.result.current.profitStats?.chanceOfProfit).toBe('--');
});

it('goes on with a saved trade of which one leg has ended before it was opened', async () => {
  setClock('2025-06-25T15:30:00+08:00');
  const items = ['CU:250625:C:95', 'CU:250725:C:100'].map((symbol) => ({ symbol, quantity: 1, basis: 4 }));
  const trade = {
    activeExpiration: '202507',
    initialStrategyDto: { symbol: 'CU2507', items },
    isSavedTrade: true,
    onLegsLeftOut: vi.fn(),
  };
  const { hook, legs, refresh } = open(trade);
  await waitFor(() => expect(legs()).toEqual([['CU:250725:C:100', 1]]));
  const notice = '1-95 已到期或平仓，其盈亏已计入策略';
  expect(hook.result.current.missingLegs).toBe(notice);
  const profitOfEnded = () => hook.result.current.currentStrategy!.stats.realizedGain.value;
  const profit = profitOfEnded();
  expect(profit).toBeGreaterThan(0);

  setClock('2025-06-25T21:05:00+08:00');
  answer = createMarketData([{ ...JULY, last: 108 }]);
  await refresh();
  await waitFor(() => expect(hook.result.current.strategyState.underlyingPrice).toBe(108));
  expect([hook.result.current.missingLegs, profitOfEnded()]).toEqual([notice, profit]);

  const later = open(trade);
  await waitFor(() => expect(later.legs()).toEqual([['CU:250725:C:100', 1]]));
  expect(trade.onLegsLeftOut.mock.calls).toEqual([[['CU:250625:C:95']]]);
});

it('restores a record, and begins with the template after another choice, both as the table that was chosen', async () => {
  const record = { symbol: 'CU2506', items: [{ symbol: 'CU:250725:P:95', quantity: -2 }] };
  const { hook, legs, rerender } = open({ initialStrategyDto: record, viewMode: 'table' });
  await waitFor(() => expect(legs()).toEqual([['CU:250725:P:95', -2]]));
  const [item] = hook.result.current.currentStrategy!.options;
  expect(item?.basis).toBe(item?.quote.bid);
  expect(hook.result.current.viewConfig.mode).toBe('table');
  rerender({ definitionId: Kind.longPut.id, initialStrategyDto: undefined });
  expect(legs()).toEqual([['CU:250625:P:100', 1]]);
  expect(hook.result.current.viewConfig.mode).toBe('table');
});

it('restores what can still be had, and names the rest', async () => {
  const onLegsLeftOut = vi.fn();
  const items = ['CU:250625:C:100', 'CU:250525:C:95', 'CU:250725:C:1'].map((symbol) => ({
    symbol,
    name: symbol.toLowerCase(),
    quantity: 2,
    basis: 7,
  }));
  const { hook, legs } = open({ initialStrategyDto: { symbol: 'CU2506', items }, onLegsLeftOut });
  await waitFor(() => expect(legs()).toEqual([['CU:250625:C:100', 2]]));
  expect(hook.result.current.currentStrategy?.items[0]?.basis).toBe(7);
  expect(onLegsLeftOut.mock.calls).toEqual([[['cu:250525:c:95', 'cu:250725:c:1']]]);
  // Nothing of it is left: the template.
  const other = open({ initialStrategyDto: { symbol: 'CU2506', items: items.slice(1) }, onLegsLeftOut });
  await waitFor(() => expect(other.legs()).toEqual(TEMPLATE));
});

it('waits for the month of a leg, and never shows a spread as its sold leg alone', async () => {
  const items = [
    { symbol: 'CU:250625:C:100', quantity: -1 },
    { symbol: 'CU:250725:C:105', quantity: 1 },
  ];
  answer = createMarketData();
  Object.assign(answer.context.i.c!, { CU2507: null });
  const { hook, legs, refresh } = open({ initialStrategyDto: { symbol: 'CU2506', items } });
  await waitFor(() => expect(hook.result.current.error).toBe('缺少 CU:250725:C:105 的行情，无法显示策略'));
  expect(legs()).toEqual([]);
  answer = createMarketData();
  await refresh();
  await waitFor(() => expect(legs()).toEqual(items.map(({ symbol, quantity }) => [symbol, quantity])));
});

it('says what is missing, and tries again with new data', async () => {
  answer = createMarketData([JULY]);
  const { hook, legs, refresh } = open();
  await waitFor(() => expect(hook.result.current.error).toBe('该到期月暂无期权数据，无法显示策略'));
  expect(hook.result.current.dtoExpirationAvailability?.selectable).toEqual(['202507']);
  answer = null;
  await refresh();
  answer = createMarketData();
  await refresh();
  await waitFor(() => expect([legs(), hook.result.current.error]).toEqual([TEMPLATE, undefined]));
});

it.each<[string, (market: MarketDataDto) => void]>([
  ['its underlying', ({ context: { i } }) => Object.assign(i, { i: i.i.slice(1) })],
  ['its options', ({ context: { i } }) => Object.assign(i.c!, { CU2506: null })],
  ['its strikes', ({ context: { i } }) => Object.assign([i.c!.CU2506!].flat()[0]!, { s: {} })],
])('builds on a month although another one lacks %s', async (_, spoil) => {
  answer = createMarketData();
  spoil(answer);
  const { hook, legs, refresh } = open({ activeExpiration: '202507' });
  await waitFor(() => expect(hook.result.current.isInitialized).toBe(true));
  expect(legs()).toHaveLength(2);

  answer = createMarketData();
  Object.assign([answer.context.i.c!.CU2507!].flat()[0]!, { s: null });
  await refresh();
  await waitFor(() => expect(hook.result.current.missingLegs).toMatch(/的行情，以下为此前的行情$/));
});
