import { expect, it } from 'vitest';
import { buildExpirationSelectorOptions } from './expiration-selector-options';

it('offers the months that have data, and says why not the others', () => {
  const options = buildExpirationSelectorOptions({
    expirations: [
      { exp: 202705, expDate: '20270415' },
      { exp: '202707', expDate: '20200615' },
      { exp: 'LEAPS', expDate: '' },
    ],
    frontMonthExp: 202705,
    remaining: 'full',
    selectableValues: [202705],
    disabledReasons: { LEAPS: '未上市' },
  });
  expect(options.map(({ monthLabel, isFrontMonth }) => [monthLabel, isFrontMonth])).toEqual([
    ['2705', true],
    ['2707', false],
    ['LEAPS', false],
  ]);
  expect(options.map(({ disabled, disabledReason }) => disabled && disabledReason)).toEqual([
    false,
    '该月份暂无数据',
    '未上市',
  ]);
  expect(options[1]?.remainingLabel).toBe('已过期');
});
