import { expect, test } from 'vitest';
import { resolvePriceAxisBadgeLayout } from './badges';

type Badge = Parameters<typeof resolvePriceAxisBadgeLayout>[0][number];

const badge = (id: string, kind: Badge['kind'], preferredY: number, more: Partial<Badge> = {}): Badge => ({
  id,
  kind,
  preferredY,
  text: id,
  color: 'red',
  position: 'right',
  column: 0,
  left: 700,
  paneTop: 0,
  paneBottom: 200,
  ...more,
});

test.each<[string, Badge[], Record<string, number>]>([
  [
    'apart in one column',
    [badge('line', 'price-line', 100), badge('last', 'last-price', 100)],
    { last: 100, line: 118 },
  ],
  [
    'inside their pane',
    [badge('last', 'last-price', 0), badge('one', 'managed-last', 199)],
    { last: 9, one: 191 },
  ],
  [
    'free of other columns',
    [badge('last', 'last-price', 50), badge('left', 'price-line', 50, { position: 'left' })],
    { last: 50, left: 50 },
  ],
  [
    'only while there is room; values always',
    [
      badge('last', 'last-price', 10, { paneBottom: 20 }),
      badge('line', 'price-line', 10, { paneBottom: 20 }),
      badge('iv', 'managed-last', 10, { paneBottom: 20 }),
    ],
    { last: 10, iv: 11 },
  ],
])('labels on the price axis stand %s', (_, badges, expected) => {
  const placed = resolvePriceAxisBadgeLayout(badges).map(({ id, y }) => [id, y]);
  expect(Object.fromEntries(placed)).toEqual(expected);
});
