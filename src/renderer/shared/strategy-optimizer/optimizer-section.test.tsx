// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { marketApi } from '@/http/market/market-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { createMarketData, freezeClock, JULY, JUNE } from '@/strategy-core/test-market';
import { RouterProvider } from '../../ground/navigation/navigation';
import { announceSessionCleared } from '../../ground/session/session-cleared';
import { OptimizerSection } from './OptimizerSection';
import { useOptimizerContext } from './state/OptimizerProvider';

const PROFILE = {
  productUnd: 'CU',
  productOpt: 'CU',
  productAlias: '沪铜',
  availableExpirations: [
    { exp: '202506', expDate: '20250625' },
    { exp: '202507', expDate: '20250725' },
  ],
} as ProductProfile;

const markets = (last: number): MarketDataDto => {
  const data = createMarketData([{ ...JUNE, last }, JULY]);
  // Every option trades.
  return JSON.parse(JSON.stringify(data).replaceAll('"cc":', '"o":100,"v":50,"cc":'));
};

let thaw: () => void;
let answer: MarketDataDto | null | Error;
const push = vi.fn();

beforeEach(() => {
  thaw = freezeClock();
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-05-26T15:00:00+08:00') });
  answer = markets(100);
  vi.spyOn(marketApi, 'getMarketDto').mockImplementation(async () => {
    if (answer instanceof Error) throw answer;
    return answer as never;
  });
});
afterEach(() => {
  cleanup();
  announceSessionCleared();
  thaw();
  vi.useRealTimers();
  vi.restoreAllMocks();
  push.mockReset();
});

let refreshPrices: () => Promise<unknown>;
const Header = () => {
  const optimizer = useOptimizerContext();
  ({ refreshPrices } = optimizer);
  return <output>{optimizer.underlyingInstrument?.quote.last}</output>;
};

async function open(expiration = '202506') {
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  const page = (expiration: string) => (
    <QueryClientProvider client={client}>
      <RouterProvider
        navigation={{ push, replace: push, back: () => {} }}
        pathname="/"
        searchParams={new URLSearchParams()}
      >
        <OptimizerSection profile={PROFILE} expiration={expiration} header={<Header />} />
      </RouterProvider>
    </QueryClientProvider>
  );
  const view = render(page(expiration));
  await screen.findByRole('textbox');
  return { turnTo: (expiration: string) => view.rerender(page(expiration)) };
}

const field = () => screen.getByRole<HTMLInputElement>('textbox');
const choose = (view: string) => fireEvent.click(screen.getByRole('button', { name: view }));
const chosen = () => screen.getByRole('button', { pressed: true }).getAttribute('aria-label');
const cards = () => screen.getAllByRole('article');
const type = (text: string) => {
  field().focus();
  fireEvent.change(field(), { target: { value: text } });
};
const leave = () => act(() => field().blur());
const refresh = (next: typeof answer) => {
  answer = next;
  return refreshPrices().catch(() => {});
};
const moveTo = async (last: number) => {
  await refresh(markets(last));
  await waitFor(() => expect(screen.getByRole('status').textContent).toBe(String(last)));
};

it('lets view and target follow each other, and takes nothing that nobody has typed', async () => {
  await open();
  expect([chosen(), field().value]).toEqual(['看涨', '107.17']);
  const before = cards();

  // Into the field and out again.
  field().focus();
  leave();
  for (const text of ['0', '-5', 'abc', '107.17']) {
    type(text);
    leave();
    expect([chosen(), field().value]).toEqual(['看涨', '107.17']);
  }
  expect(cards()).toEqual(before);

  type('130');
  fireEvent.keyDown(field(), { key: 'Enter' });
  expect([chosen(), field().value]).toEqual(['极度看涨', '130']);

  // The size of a move is no price, and a price no size.
  choose('大涨大跌');
  expect(field().value).toBe('7.17');
  type('12');
  leave();
  expect([chosen(), field().value]).toEqual(['大涨大跌', '12']);
  choose('看跌');
  expect(field().value).toBe('92.83');
});

it('searches around the present price, unless the user has named one', async () => {
  await open();
  choose('不涨不跌');
  await moveTo(104);
  expect(field().value).toBe('104');
  type('96');
  await moveTo(103);
  expect(field().value, 'while it is being typed').toBe('96');
  leave();
  await moveTo(102);
  expect(field().value).toBe('96');
});

it('takes no target into another month that was being typed for the one before', async () => {
  const { turnTo } = await open('202507');
  const { value } = field();
  turnTo('202506');
  await screen.findByRole('textbox');
  type('130');
  turnTo('202507');
  expect(field().value).toBe(value);
});

it('keeps its proposals through a failure and says how old they are, but shows none of another month', async () => {
  const { turnTo } = await open();
  const shown = cards();
  const unreadable = markets(100);
  Object.assign(unreadable.context.i.c!.CU2506!, { exp: null, s: null });
  for (const failure of [new Error('offline'), unreadable, null]) {
    await refresh(failure);
    expect((await screen.findByRole('alert')).textContent).toContain('下面的策略');
    expect(cards()).toEqual(shown);
  }
  turnTo('202507');
  await screen.findByText('该月份缺失数据，无法显示策略');
  expect(screen.queryAllByRole('article')).toEqual([]);
  await refresh(markets(100));
  await screen.findAllByRole('article');
});

it('opens the strategy that was pressed, also when a typed target replaces it under the pointer', async () => {
  await open();
  const spread = cards().find(({ textContent }) => textContent.includes('看涨牛市价差'))!;
  const button = within(spread).getByRole('button', { name: '交易' });
  fireEvent.click(button);
  const pressed = push.mock.lastCall?.[0];
  expect(pressed).toMatch(/^\/strategy\/builder\?symbol=CU202506&definitionId=\d+&strategy=/);

  type('125');
  fireEvent.pointerDown(button);
  leave();
  fireEvent.click(button, { detail: 1 });
  expect(push).toHaveBeenLastCalledWith(pressed);
  fireEvent.click(button);
  expect(push).not.toHaveBeenLastCalledWith(pressed);
});

it('opens nothing for a press that began on another month', async () => {
  const { turnTo } = await open('202507');
  turnTo('202506');
  const [button] = await screen.findAllByRole('button', { name: '交易' });
  fireEvent.pointerDown(button!);
  // It is there at once, as it was loaded before.
  turnTo('202507');
  expect(cards().length).toBeGreaterThan(0);
  fireEvent.click(button!, { detail: 1 });
  expect(push).not.toHaveBeenCalled();
});

it('is found as it was left by its user', async () => {
  await open();
  choose('看跌');
  fireEvent.keyDown(screen.getByRole('slider'), { key: 'End' });
  const readChoice = async (month?: string) => {
    cleanup();
    await open(month);
    return [chosen(), screen.getByRole('slider').getAttribute('aria-valuenow')];
  };
  expect(await readChoice()).toEqual(['看跌', '100']);
  expect(await readChoice('202507')).toEqual(['看涨', '100']);
  announceSessionCleared();
  expect(await readChoice()).toEqual(['看涨', '50']);
});

it('keeps the chart of every card while the balance of return and chance moves', async () => {
  await open();
  const charts = () => screen.getAllByRole('img', { name: '策略盈亏图' });
  const figures = () => cards().map(({ textContent }) => textContent);
  const [before, figuresBefore] = [charts(), figures()];
  fireEvent.keyDown(screen.getByRole('slider'), { key: 'End' });
  expect(figures()).not.toEqual(figuresBefore);
  expect(charts().every((chart, index) => chart === before[index])).toBe(true);
});

it('takes the view of a typed target anew when the price has passed it', async () => {
  await open();
  type('101');
  leave();
  expect(chosen()).toBe('看涨');
  await moveTo(106);
  expect([chosen(), field().value]).toEqual(['看跌', '101']);
});

it('proposes nothing on a month that has ended, and leaves its header', async () => {
  const { turnTo } = await open();
  vi.setSystemTime(new Date('2025-06-25T15:00:00+08:00'));
  turnTo('202506');
  expect(screen.getByText('该月份已过期')).toBeTruthy();
  expect([screen.queryAllByRole('article'), screen.queryByRole('textbox')]).toEqual([[], null]);
  expect(screen.getByRole('status')).toBeTruthy();
  turnTo('202507');
  await screen.findAllByRole('article');
});
