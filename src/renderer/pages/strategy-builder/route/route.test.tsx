// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import type { TradeRecord } from '@/http/trades/trades-contract';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { StrategyDefinition as Kind } from '@/strategy-core/definitions/catalog';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import { productStore, useProductRuntime } from '../../../shared/products/product-runtime';
import { dropLastStrategy, keepLastStrategy } from '../session/last-strategy';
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
  ['M2512', { error: { title: '交易不存在' } }, 'longCall'],
] as const)('reads the address %s', (address, start, definition) => {
  expect(takeUp(address)).toMatchObject({ ...start, definitionId: Kind[definition].id });
});

it('opens a saved trade of a kind that is not offered, and says when its strategy can not be read', () => {
  expect(takeUp('abc?strategy=x', TRADE)).toMatchObject({
    definitionId: Kind.longCall.id,
    selection: { product: 'CU', expiration: '202606' },
    strategy: { items: [{ quantity: 2 }] },
  });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(takeUp('abc', { ...TRADE, strategy: '{' }).error?.title).toBe('策略加载失败');
});

beforeEach(() => {
  query.mockImplementation(({ queryKey: [kind] }) =>
    kind === 'trade' ? { isPending: true } : { data: PROFILES, isPending: false },
  );
  dropLastStrategy();
  act(() => productStore.getState().select(PROFILES[0]!, '202607'));
});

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
const built = { symbol: 'M2607', items: [{ symbol: 'mine', quantity: 3 }] } as unknown as Strategy;
const keep = (locationKey: string, activeExpiration = '202607') =>
  keepLastStrategy(built, { productUnd: 'M', activeExpiration, definitionId: 45, locationKey });
const legsOf = ({ result }: ReturnType<typeof open>['hook']) =>
  result.current.initialStrategyDto?.items.map(({ symbol }) => symbol);

it('finds what was built last on the plain address, and on the entry of a link, but not on a link opened anew', () => {
  keep('a');
  expect(legsOf(open('').hook)).toEqual(['mine']);
  keep('a', '202609');
  expect(legsOf(open(`?${LINK}`, 'a').hook)).toEqual(['mine']);
  expect(legsOf(open(`?${LINK}`, 'b').hook)).toHaveLength(2);
});

it('keeps page and template on the way from product to product', () => {
  keep('a');
  const { hook, go } = open('');
  go('CU2606', 'b');
  expect(productStore.getState().profile?.productUnd).toBe('CU');
  expect(hook.result.current).toMatchObject({ isDataLoaded: true, dataLoadKey: '', defaultDefinitionId: 45 });
  expect(legsOf(hook)).toBeUndefined();
});

it('shows nothing of the page before while a trade is awaited', () => {
  const { hook, go } = open(`?${LINK}`);
  go('abc', 'b');
  expect(hook.result.current).toMatchObject({ isDataLoaded: false, initialStrategyDto: undefined });
});

it('leaves the month that was chosen after the link was opened, on the way back to its entry', () => {
  keep('a');
  expect(legsOf(open(`?${LINK}`, 'a').hook)).toEqual(['mine']);
  expect(productStore.getState().expiration).toBe('202607');
});
