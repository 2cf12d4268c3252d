// @vitest-environment happy-dom
import { cleanup, render } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { DataTable } from '@/components/data-table/DataTable';
import type { OptionRankingRow } from '@/http/flow/flow-contract';
import { createRankingColumns, getDefaultRankingColumnConfig } from './ranking-columns';

afterEach(cleanup);

/**
 * It has no product_und and the columns are made without decimalsOf, so prices take the path of an
 * unknown tick. The zeros are there to separate fields where 0 is a value from those where it
 * means none.
 */
const row = {
  instrument: 'M:202605:C:3000',
  product_alias: '豆粕',
  strikePrice: 3000,
  contract_code: 'm2605-C-3000',
  last_trade_price: 0,
  ctnPct: 0,
  dte: 0,
  underlying_price: 3381.5,
  otmPct: -1.3,
  volume: 25_000,
  volume_value: 0,
  oi: 0,
  prevOi: 12,
  oiChange: 5,
  oiChangePct: -2,
  oiChangeVal: -31_000,
  bid_percentage: 40,
  mid_percentage: 20,
  ask_percentage: 40,
} as OptionRankingRow;

it('tells no value from 0', () => {
  const { container } = render(<DataTable data={[row]} columns={createRankingColumns()} />);
  // Of 14 cells the first is the contract and the last the share bar, which leaves the 12 plain
  // figures.
  const texts = [...container.querySelectorAll('tbody td')].slice(1, 13).map((cell) => cell.textContent);
  expect(texts).toEqual([
    '-',
    '0.00%',
    '已过期',
    '3381.5',
    '-1.3%',
    '2.5万',
    '0',
    '-',
    '12',
    '+5',
    '-2%',
    '-3.1万',
  ]);
  const largest = [...container.querySelectorAll('tbody td:last-child span[style]')].map(
    (part) => part.textContent,
  );
  // Bid and ask tie at 40, so both are labelled, while the smaller middle share of 20 stays blank.
  expect(largest).toEqual(['40%', '', '40%']);
});

it('lets all columns but the contract be arranged', () => {
  const config = getDefaultRankingColumnConfig();
  // 14 columns less the pinned contract make 13, numbered from 1.
  expect(config.map(({ order }) => order)).toEqual(Array.from({ length: 13 }, (_, index) => index + 1));
  expect(config[0]?.key).toBe('last_trade_price');
});
