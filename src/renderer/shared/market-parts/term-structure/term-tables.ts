import { formatNumber, formatPercentageValue, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { expiriesOf } from '../smile/expiry-data';
import type { TermRecord } from './term-data';
import type { TermKind } from './term-series';

/** "NaN" and the empty text are cells without a value. */
type TermTableRow = { readonly label: string; readonly key: string } & Readonly<Record<string, string>>;

export interface TermTable {
  readonly titles: TermTableRow;
  readonly values: TermTableRow;
  readonly diffs: TermTableRow;
}

export type TermTables = Readonly<Record<TermKind, TermTable>>;

type TermValues = { readonly value_tday: TermRecord; readonly value_yday: TermRecord };

function calculateTermDiff(tday: number, yday: number, percentage: boolean): number | null {
  if (!percentage) return tday - yday;
  return yday === 0 ? null : tday / yday - 1;
}

export function formatTermDiffText(
  tday: number | null,
  yday: number | null,
  usePercentageDiff: boolean,
): { text: string; value: number | null } {
  const value = tday === null || yday === null ? null : calculateTermDiff(tday, yday, usePercentageDiff);
  if (value === null) return { text: '--', value };
  return { text: usePercentageDiff ? formatPercentageValue(value) : formatNumber(value), value };
}

function buildTermTable({ value_tday, value_yday }: TermValues, isPercentage: boolean): TermTable {
  const months = expiriesOf(value_tday);
  const columns = (write: (expiry: string, value: number) => string) =>
    Object.fromEntries(months.map(([expiry, [, value]]) => [expiry, write(expiry, value)]));
  const change = (expiry: string, value: number) => {
    const yesterday = value_yday[expiry];
    return String((yesterday && calculateTermDiff(value, yesterday[1], isPercentage)) ?? '');
  };
  return {
    titles: { label: '指标', key: 'header', ...columns((expiry) => formatYYMM(expiry)) },
    values: { label: '现值', key: 'current', ...columns((_, value) => String(value)) },
    diffs: {
      label: isPercentage ? '涨幅' : '日差',
      key: 'diff',
      is_percentage: isPercentage ? '1' : '0',
      ...columns(change),
    },
  };
}

export const buildTermTables = (
  futureTerm: TermValues,
  atmvTerm: TermValues,
  skewTerm: TermValues,
): TermTables => ({
  future: buildTermTable(futureTerm, true),
  atmv: buildTermTable(atmvTerm, false),
  skew: buildTermTable(skewTerm, false),
});

/** Later months cost more than earlier ones, more often than not. */
export function isContangoFromTermTables({ future }: Pick<TermTables, 'future'>): boolean {
  const prices = expiriesOf<string>(future.values)
    .filter(([expiry]) => toFiniteNumberOrNull(expiry) !== null)
    .map(([, text]) => (text.trim() === '' ? null : toFiniteNumberOrNull(text)));
  let score = 0;
  for (const [index, later] of prices.entries()) {
    const earlier = prices[index - 1] ?? null;
    if (earlier !== null && later !== null) score += later > earlier ? 1 : -1;
  }
  return score >= 0;
}
