// @vitest-environment happy-dom
import { cleanup, render } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { DataTable } from '@/components/data-table/DataTable';
import { TooltipProvider } from '@/ui/Tooltip';
import type { OptionFlowItem } from '../alerts/option-flow-item';
import { readSavedColumnConfig } from './column-settings';
import {
  applyOptionFlowColumnConfig,
  createOptionFlowColumns,
  getDefaultOptionFlowColumnConfig,
  mergeOptionFlowColumnConfig,
} from './flow-columns';
import { getOptionFlowSentimentLabel, getOptionFlowSideLabel } from './labels';

// Both steps keep the tests apart: the rendered tables leave the document, and the column settings
// that the last test stores are gone before another test reads them.
afterEach(() => {
  cleanup();
  localStorage.clear();
});

/**
 * The values are picked so that formatting shows: the premium 1554060.4 loses its fraction, 12345
 * lots turn into 1.23万, and 3.9 days are cut to 3天 rather than rounded up to 4.
 */
const alert: OptionFlowItem = {
  time: '03-18 10:35:10',
  instrument: 'OPT_DCE_M:202609:C:3000',
  contract_code: 'm2609-C-3000',
  rule_id: 'r003_repeated_aggressive_burst',
  fill_type: 'ascending_fill',
  side: 'ask',
  window_volume: 1200,
  window_premium: 1_554_060.4,
  pct_change: 2.5,
  price: 20,
  ctn: '-8.25%',
  open_interest: 12_345,
  dte: 3.9,
};

/**
 * Both maps go by the product part of the instrument, OPT_DCE_M. One decimal there is why the
 * price 20 is expected as 20.0.
 */
const columns = createOptionFlowColumns(
  { names: new Map([['OPT_DCE_M', '豆粕']]), priceDecimals: new Map([['OPT_DCE_M', 1]]) },
  () => {},
);

/**
 * Renders a single row and reads its body cells from left to right, so the expected lists below
 * fix the order of the columns as well as their texts.
 */
function textsOf(item: OptionFlowItem): (string | null)[] {
  const { container } = render(
    <TooltipProvider>
      <DataTable data={[item]} columns={columns} />
    </TooltipProvider>,
  );
  return [...container.querySelectorAll('tbody td')].map(({ textContent }) => textContent);
}

// The contract cell holds the name and the code in one string because textContent joins nested
// elements without a space.
it('tells everything of an alert', () => {
  expect(textsOf(alert)).toEqual([
    ...['03-18 10:35:10', '豆粕2609C3000m2609-C-3000', '连续成交', '1200', '1,554,060', '2.5%'],
    ...['🐂 看涨', '主买', '20.0', '-8.25%', '1.23万', '3天'],
  ]);
});

// Zero is not treated alike everywhere: a volume of 0 becomes a dash, a premium of 0 stays 0. 9999
// lots is the last count written out in full, and -0.5 days is raised to 0.
it('shows a dash for what is missing, and what it does not know as it is', () => {
  const bare = { time: '', instrument: 'm2609', contract_code: 'm2609', rule_id: 'r004', side: 'both' };
  expect(textsOf({ ...bare, window_volume: 0, window_premium: 0, open_interest: 9_999, dte: -0.5 })).toEqual([
    '-',
    'm2609',
    'r004',
    '-',
    '0',
    '-',
    '⚖️ 中性',
    'both',
    '-',
    '-',
    '9999',
    '0天',
  ]);
});

// Buying a call or selling a put is bullish, the reverse bearish. The mixed case of BID and p must
// not matter, and a missing right gives neutral even for a known side.
it.each([
  ['ask', 'C', 'bullish'],
  ['BID', 'p', 'bullish'],
  ['bid', 'C', 'bearish'],
  ['ask', 'P', 'bearish'],
  ['mid', 'C', 'neutral'],
  ['ask', '', 'neutral'],
])('reads %s and %s as %s', (side, right, kind) => {
  expect(getOptionFlowSentimentLabel(side, right).kind).toBe(kind);
});

// Every plain object inherits toString, so this entry fails if the lookup ever stops checking for
// own keys.
it('knows the sides', () => {
  expect(['ask', 'bid', 'mid', 'toString'].map((side) => getOptionFlowSideLabel(side).label)).toEqual([
    ...['主买', '主卖', '中间', 'toString'],
  ]);
});

it('arranges the columns as they were saved, the first two always in front', () => {
  // Saved first, dte comes right behind the two fixed columns. The key lost belongs to no column
  // and must leave no gap before rule_type, which was not saved at all.
  const saved = [
    { key: 'dte', title: '', visible: true, order: 0 },
    { key: 'price', title: '', visible: false, order: 1 },
    { key: 'lost', title: '', visible: true, order: 2 },
  ];
  localStorage.setItem('option-flow:column-settings', JSON.stringify(saved));
  const config = mergeOptionFlowColumnConfig(readSavedColumnConfig());
  const shown = applyOptionFlowColumnConfig(columns, config).map(({ id }) => id);
  expect(shown.slice(0, 4)).toEqual(['time', 'contract', 'dte', 'rule_type']);
  expect(shown).not.toContain('price');

  // One entry without its other fields spoils the whole saved list: the defaults come back, not
  // the three good entries.
  localStorage.setItem('option-flow:column-settings', JSON.stringify([...saved, { key: 'side' }]));
  expect(mergeOptionFlowColumnConfig(readSavedColumnConfig())).toEqual(getDefaultOptionFlowColumnConfig());
});
