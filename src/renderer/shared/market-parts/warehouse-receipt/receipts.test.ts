/*
 * Checks the receipt helpers from raw record to chart description: reading years and counts, short
 * number texts, choosing and toggling years, and the lines drawn. Years are passed in explicitly,
 * so the results do not depend on the clock.
 */
import { describe, expect, it } from 'vitest';
import {
  extractWarehouseReceiptAvailableYears,
  formatWarehouseReceiptCompactNumber,
  parseWarehouseReceiptNumericSeries,
} from './receipt-record';
import {
  getAllWarehouseReceiptYears,
  resolveActiveWarehouseReceiptYears,
  toggleWarehouseReceiptYearSelection,
} from './receipt-years';
import { buildSeasonalChartConfig, describeSeasonalChart, resolveXAxisInterval } from './seasonal-chart';

const orderedYears = getAllWarehouseReceiptYears(2026);

it('reads the years and counts of a record', () => {
  // A year key needs exactly four digits, so year24 and year20245 are passed over.
  const record = { year24: [], year2024: [], year20245: [], year2026: [], dataCategory: [] };
  expect(extractWarehouseReceiptAvailableYears(record)).toEqual([2026, 2024]);
  expect(parseWarehouseReceiptNumericSeries(['12', 'NaN', '', null, 'x', 0])).toEqual([
    12,
    ...[null, null, null, null, 0],
  ]);
});

// The cases sit at the limits: 10,000 is the first count in 万, and from 100,000 the decimal goes.
// The size is taken without sign, so -12,345 is shortened too.
it.each([
  [null, '--'],
  [9999, '9,999'],
  [10_000, '1.0万'],
  [-12_345, '-1.2万'],
  [100_000, '10万'],
])('writes %s short as %s', (value, text) => {
  expect(formatWarehouseReceiptCompactNumber(value)).toBe(text);
});

describe('the years that are shown', () => {
  // 1999 is not in the list, so choosing it alone counts as choosing nothing.
  it.each([
    ['none chosen', undefined, [2026, 2025, 2024]],
    ['none left', [1999], [2026, 2025, 2024]],
    ['some', [2013, 2020], [2020, 2013]],
  ])('with %s', (_name, selected, shown) => {
    expect(resolveActiveWarehouseReceiptYears(orderedYears, selected)).toEqual(shown);
  });

  // The last shown year stays without reporting a limit; only a sixth year does.
  it.each([
    ['keeps the last one', [2025], 2025, [2025], false],
    ['takes one away', [2026, 2025], 2025, [2026], false],
    ['puts one in its place', [2026, 2020], 2023, [2026, 2023, 2020], false],
    ['refuses a sixth', [2026, 2025, 2024, 2023, 2022], 2021, [2026, 2025, 2024, 2023, 2022], true],
  ])('%s', (_name, selectedYears, year, nextSelectedYears, limitExceeded) => {
    const result = toggleWarehouseReceiptYearSelection({ orderedYears, selectedYears, year });
    expect(result).toEqual({ nextSelectedYears, limitExceeded });
  });
});

it('draws a line for each year, and the latest boldly', () => {
  const years = [2026, 2025, 2024];
  const chart = describeSeasonalChart({
    data: { dataCategory: ['01-01', '01-02'], year2026: [5, 'NaN'], year2025: [1, 2] },
    chartConfig: buildSeasonalChartConfig(years),
    years,
    latestYear: 2026,
    defaultSelectedYears: [2026, 2025],
    showYearKey: true,
  });
  expect(chart?.legend?.selected).toEqual({ 2026: true, 2025: true, 2024: false });
  // 2025 takes the first generated colour, hue 18 at 48%. 2024 turns by 137.508 to 155.5 at 54%,
  // and has an empty line because the record lacks that year.
  expect(chart?.series.map(({ data, lineStyle: { width, color } }) => [data, width, color])).toEqual([
    [[5, null], 3.2, 'var(--receipts-this-year)'],
    [[1, 2], 1.8, 'hsl(18.0 72% 48%)'],
    [[], 1.8, 'hsl(155.5 72% 54%)'],
  ]);
  // 365 days over 12 labels round up to 31 a step, which leaves out 30 between two.
  expect([12, 13, 365].map(resolveXAxisInterval)).toEqual([0, 1, 30]);
});
