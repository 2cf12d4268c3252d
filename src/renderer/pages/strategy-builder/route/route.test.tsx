// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ApiError } from '@/http/client/api-error';
import type { TradeRecord } from '@/http/trades/trades-contract';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { StrategyDefinition as Kind } from '@/strategy-core/definitions/catalog';
import { productStore, useProductRuntime } from '../../../shared/products/product-runtime';
import { dropKeptStrategies, keepStrategy } from '../session/kept-strategies';
import { readBuilderRoute } from './builder-route';
import { takeUpRoute } from './take-up-route';
import { useStrategyBootstrap } from './use-strategy-bootstrap';

const profile = (product: string, ...months: string[]) =>
  ({
    productUnd: product,
    productOpt: product,
    productAlias: product,
    frontMonthExp: months[0],
    availableExpirations: months.map((exp) => ({ exp, expDate: `${exp}12` })),
  }) as ProductProfile;
const PROFILES = [profile('M', '202607', '202609'), profile('CU', '202606')];

const query = vi.hoisted(() => vi.fn());
vi.mock('@tanstack/react-query', async (original) => ({
  ...(await original<object>()),
  useQuery: (options: { queryKey: unknown[] }) => query(options),
}));

const LINK = 'symbol=M202609&definitionId=15&strategy=M:260912:C:3000x1,M:260912:C:3100x-1';
const TRADE = {
  code: 'abc',
  name: '',
  definitionId: 0,
  strategy: JSON.stringify({
    symbol: 'CU2606',
    items: [{ symbol: 'CU:260605:C:9', quantity: 2, instr: 'CU:202606:C:9' }],
  }),
} satisfies TradeRecord;

const takeUp = (address: string, trade?: TradeRecord) => {
  const [segment, search] = address.split('?');
  return takeUpRoute(readBuilderRoute(segment, new URLSearchParams(search), PROFILES), PROFILES, trade);
};

it.each([
  ['', {}, 'longCall'],
  // As the watchlist leads from product to product.
  ['M2609', { selection: { product: 'M', expiration: '202609' } }, 'longCall'],
  ['?definitionId=45', {}, 'ironCondor'],
  ['?definitionId=7000', {}, 'longCall'],
  ['?symbol=CU', { selection: { product: 'CU' } }, 'longCall'],
  [`?${LINK}`, { selection: { product: 'M', expiration: '202609' }, strategy: {} }, 'bullCallSpread'],
  ['?strategy=%', { warning: { description: '无法解析 strategy 参数' } }, 'longCall'],
  ['?strategy=x&symbol=M', { warning: { description: '缺少品种或到期月' } }, 'longCall'],
  // Listed or not, it is no saved trade.
  ['M2512', { unlistedMonth: { product: 'M' } }, 'longCall'],
  ['m2', { error: { title: '交易不存在' } }, 'longCall'],
] as const)('reads the address %s', (address, start, definition) => {
  expect(takeUp(address)).toMatchObject({ ...start, definitionId: Kind[definition].id });
});

it('opens a saved trade of a kind that is not offered, and says when its strategy can not be read', () => {
  expect(takeUp('abc?strategy=x', TRADE)).toMatchObject({
    definitionId: Kind.longCall.id,
    selection: { product: 'CU', expiration: '202606' },
    strategy: { items: [{ quantity: 2, name: 'CU 2606购9' }] },
  });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(takeUp('abc', { ...TRADE, strategy: '{' }).error?.title).toBe('策略加载失败');
});

/** What has come of the saved trade. */
const answer = (trade: object, profiles = PROFILES) =>
  query.mockImplementation(({ queryKey: [kind] }) =>
    kind === 'trade' ? trade : { data: profiles, isPending: false },
  );

beforeEach(() => {
  answer({ isPending: true });
  dropKeptStrategies();
  act(() => productStore.getState().select(PROFILES[0]!, '202607'));
});

afterEach(cleanup);

function open(address: string, locationKey = 'a') {
  const hook = renderHook(
    (at: { address: string; locationKey: string }) => {
      const [code, search] = at.address.split('?');
      const searchParams = new URLSearchParams(search);
      return useStrategyBootstrap({
        code,
        searchParams,
        locationKey: at.locationKey,
        product: useProductRuntime(),
      });
    },
    { initialProps: { address, locationKey } },
  );
  return { hook, go: (next: string, key: string) => hook.rerender({ address: next, locationKey: key }) };
}
const build = (month: string, symbol: string, product = PROFILES[0]!) =>
  act(() =>
    keepStrategy(product, month, {
      definitionId: 45,
      strategy: { symbol: `M${month}`, items: [{ symbol, quantity: 3 }] },
    }),
  );
const legsOf = ({ result }: ReturnType<typeof open>['hook']) =>
  result.current.initialStrategyDto?.items.map(({ symbol }) => symbol);
const turnTo = (month: string) => act(() => productStore.getState().setExpiration(month));

it('finds what was built on each month, and takes the template chosen last to the others', () => {
  const { hook, go } = open('');
  act(() => hook.result.current.chooseTemplate(15));
  build('202607', 'mine');
  expect([legsOf(hook), hook.result.current.definitionId]).toEqual([['mine'], 45]);
  turnTo('202609');
  expect([legsOf(hook), hook.result.current.definitionId]).toEqual([undefined, 15]);
  turnTo('202607');
  expect(legsOf(hook)).toEqual(['mine']);
  go('CU2606', 'b');
  expect(productStore.getState().profile?.productUnd).toBe('CU');
  expect(hook.result.current).toMatchObject({ isDataLoaded: true, dataLoadKey: '', definitionId: 15 });
  act(() => hook.result.current.chooseTemplate(2));
  go('M2607', 'c');
  expect(legsOf(hook)).toEqual(['mine']);
  act(() => hook.result.current.chooseTemplate(2));
  expect(legsOf(hook)).toBeUndefined();
});

it('takes the legs of a month that has ended to the next one', () => {
  build('202607', 'mine');
  const later = [profile('M', '202609')];
  answer({ isPending: true }, later);
  act(() => productStore.getState().resolveFromCatalog(later));
  expect(legsOf(open('').hook)).toEqual(['mine']);
});

it('opens a link in place of what was built, and leaves what was built since on the way back to it', () => {
  build('202609', 'mine');
  expect(legsOf(open(`?${LINK}`, 'b').hook)).toHaveLength(2);
  expect(productStore.getState().expiration).toBe('202609');
  expect(legsOf(open('').hook)).toHaveLength(2);
  build('202607', 'later');
  turnTo('202607');
  expect(legsOf(open(`?${LINK}`, 'b').hook)).toEqual(['later']);
  expect(productStore.getState().expiration).toBe('202607');
});

it.each(['', 'M2609', `?${LINK}`])(
  'leads back from another product to where the user has left "%s"',
  (address) => {
    const { hook, go } = open(address, 'a');
    act(() => hook.result.current.turn(() => turnTo('202607')));
    go('CU2606', 'b');
    build('202606', 'copper', PROFILES[1]);
    go(address, 'a');
    const { profile: shown, expiration } = productStore.getState();
    expect([shown?.productUnd, expiration]).toEqual(['M', '202607']);
  },
);

it('turns back to the month of its address when the user asks for that once more', () => {
  const { go } = open('M2609', 'a');
  turnTo('202607');
  go('M2609', 'b');
  expect(productStore.getState().expiration).toBe('202609');
});

it('shows a saved trade, and afterwards what was built before', () => {
  build('202607', 'mine');
  answer({ isPending: true });
  const { hook, go } = open('abc', 'b');
  expect(hook.result.current).toMatchObject({ isDataLoaded: false, initialStrategyDto: undefined });
  answer({ isPending: false, data: [TRADE] });
  go('abc', 'b');
  expect([legsOf(hook), hook.result.current.tradeData?.code]).toEqual([['CU:260605:C:9'], 'abc']);
  go('M2607', 'c');
  expect([legsOf(hook), hook.result.current.tradeData]).toEqual([['mine'], undefined]);
});

it('leaves a saved trade for the template that is chosen', () => {
  answer({ isPending: false, data: [TRADE] });
  const { hook } = open('abc');
  act(() => hook.result.current.chooseTemplate(15));
  expect(hook.result.current).toMatchObject({ tradeData: undefined, definitionId: 15 });
  build('202606', 'mine', PROFILES[1]);
  expect(legsOf(hook)).toEqual(['mine']);
  // Back from another page.
  expect(legsOf(open('abc').hook)).toEqual(['mine']);
});

it('calls a trade missing only after an answer without it', () => {
  answer({ isPending: false, isError: true, error: new ApiError('', { status: 503 }) });
  const { hook, go } = open('abc');
  expect(hook.result.current.errorState?.title).toBe('交易加载失败');
  answer({ isPending: false, data: [] });
  go('abc', 'a');
  expect(hook.result.current.errorState?.title).toBe('交易不存在');
});

it('does not read an address anew because its month has ended', () => {
  const { hook, go } = open('M2607');
  const later = [profile('M', '202609')];
  answer({ isPending: true }, later);
  act(() => productStore.getState().resolveFromCatalog(later));
  go('M2607', 'a');
  expect(hook.result.current).toMatchObject({
    isDataLoaded: true,
    errorState: undefined,
    unlistedMonth: undefined,
  });
});
