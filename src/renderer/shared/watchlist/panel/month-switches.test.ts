import { expect, test } from 'vitest';
import { ApiError } from '@/http/client/api-error';
import { profilesOf } from '../../search/testing-profiles';
import { describeSwitches, planMonthSwitches } from './month-switches';

test('turns fixed months that are gone to the first one listed, and counts those that cannot be helped', () => {
  const profiles = profilesOf(['M', '豆粕', ['202609', '202611']], ['CU', '沪铜', []]);
  const items = ['M', 'M:202609', 'M:202601', 'CU', 'ZZ:202609'].map((symbol) => ({ symbol, name: symbol }));
  expect(planMonthSwitches(items, profiles)).toEqual({
    count: 3,
    switches: [{ symbol: 'M:202601', updates: { symbol: 'M:202609', name: '豆粕:2609' } }],
  });
});

const done: PromiseSettledResult<unknown> = { status: 'fulfilled', value: undefined };
const refused: PromiseSettledResult<unknown> = {
  status: 'rejected',
  reason: new ApiError('', { status: 409 }),
};
const unanswered: PromiseSettledResult<unknown> = {
  status: 'rejected',
  reason: new ApiError('', { cause: 'connection lost' }),
};

test.each([
  [[done, done], 2, '成功切换 2 个合约'],
  [[done], 2, '成功切换 1 个合约，失败 1 个'],
  [[done, refused, unanswered], 4, '成功切换 1 个合约，失败 2 个，1 个没有收到回复'],
])('tells what became of them: %#', (results, count, text) => {
  expect(describeSwitches(results, count)).toBe(text);
});
