import { expect, it } from 'vitest';
import { shanghaiTime } from '@/shared-core/clock';
import { buildExpiryKey, buildMonthGrid, groupByExpiryDate } from './expiry-days';

it.each([
  [2026, 2, 28, '20260201', '20260228'],
  [2026, 8, 42, '20260726', '20260905'],
  [2026, 12, 35, '20261129', '20270102'],
])('lays out %i-%i in %i days', (year, month, length, first, last) => {
  const grid = buildMonthGrid(shanghaiTime(year, month, 15, 23));
  expect(grid).toHaveLength(length);
  expect([grid[0]?.key, grid.at(-1)?.key]).toEqual([first, last]);
  expect(grid.filter(({ currentMonth }) => currentMonth)[0]?.key).toBe(
    `${year}${String(month).padStart(2, '0')}01`,
  );
});

it('lists what expires by day and exchange', () => {
  const day = (exp: string, expDate: string) => ({ exp, expDate });
  const profiles = [
    {
      exchange: 'DCE',
      productAlias: '豆粕',
      productUnd: 'M',
      availableExpirations: [day('202605', '20260416')],
    },
    {
      exchange: 'SHFE',
      productAlias: '沪铜',
      productUnd: 'CU',
      availableExpirations: [day('202605', '20260416'), day('202606', '')],
    },
    {
      exchange: 'DCE',
      productAlias: '豆油',
      productUnd: 'Y',
      availableExpirations: [day('202605', '20260416')],
    },
  ];
  expect(buildExpiryKey(profiles.toReversed())).toBe(buildExpiryKey(profiles));
  const days = groupByExpiryDate(profiles);
  expect([...days.keys()]).toEqual(['20260416']);
  const read = days
    .get('20260416')
    ?.map((item) => [item.exchange, ...item.products.map(({ prodUnd }) => prodUnd)]);
  expect(read).toEqual([
    ['DCE', 'M', 'Y'],
    ['SHFE', 'CU'],
  ]);
});
