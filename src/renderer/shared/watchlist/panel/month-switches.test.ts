/*
 * Pins down which replacement months are planned for a mixed list, and how the results of the
 * updates are worded.
 */
import { expect, test } from 'vitest';
import { ApiError } from '@/http/client/api-error';
import { profilesOf } from '../../search/testing-profiles';
import { describeSwitches, planMonthSwitches } from './month-switches';

test('turns each fixed month that is gone to the first one that is free, and counts those that cannot be helped', () => {
  const profiles = profilesOf(['M', '豆粕', ['202609', '202611', '202701']], ['CU', '沪铜', []]);
  // M follows the front month and already holds 202609, so 202601 gets 202611, 202603 gets 202701,
  // and 202605 finds none left. With CU, which lists no months, and the unknown ZZ, five have no
  // data.
  const items = ['M', 'M:202601', 'M:202603', 'M:202605', 'CU', 'ZZ:202609'].map((symbol) => ({
    symbol,
    name: symbol,
  }));
  expect(planMonthSwitches(items, profiles)).toEqual({
    count: 5,
    switches: [
      { symbol: 'M:202601', updates: { symbol: 'M:202611', name: '豆粕:2611' } },
      { symbol: 'M:202603', updates: { symbol: 'M:202701', name: '豆粕:2701' } },
    ],
  });
});

const done: PromiseSettledResult<unknown> = { status: 'fulfilled', value: undefined };
const refused: PromiseSettledResult<unknown> = {
  status: 'rejected',
  reason: new ApiError('', { status: 409 }),
};
/**
 * No status, just a cause: this one is told as unknown, not as failed.
 */
const unanswered: PromiseSettledResult<unknown> = {
  status: 'rejected',
  reason: new ApiError('', { cause: 'connection lost' }),
};

// In the last case 4 - 1 done - 1 unknown leaves 2 failed: the refused one and one for which no
// update was sent.
test.each([
  [[done, done], 2, '成功切换 2 个合约'],
  [[done], 2, '成功切换 1 个合约，失败 1 个'],
  [[done, refused, unanswered], 4, '成功切换 1 个合约，失败 2 个，1 个结果未知'],
])('tells what became of them: %#', (results, count, text) => {
  expect(describeSwitches(results, count)).toBe(text);
});
