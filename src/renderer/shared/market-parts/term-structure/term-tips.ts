import { type TipCell, tipRows, tipTitle } from '@/components/charts/tip-markup';
import { formatNumber, isFiniteNumber } from '@/shared-core/format/numbers';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { calculateTimeRemaining } from '@/shared-core/instruments/days-to-expiry';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { CHART_OI_COLORS } from '../smile/open-interest-series';
import { finiteEntry, type VolatilityTermData } from './term-data';
import { formatTermDiffText } from './term-tables';

type Figure = number | null;

export interface TermTip {
  readonly exp: string;
  readonly tdayVal: Figure;
  readonly ydayVal: Figure;
  readonly daysToExpiry?: Figure;
  /** The day on which its options end; it tells more than the days do. */
  readonly expDate?: string;
}

interface FutureTermTip extends TermTip {
  readonly oiTday?: Figure;
  readonly oiYday?: Figure;
  readonly usePercentageDiff?: boolean;
}

export type TipRow = readonly (TipCell | string | number)[];

export const MISSING = '--';
export const strong = (text: string | number): TipCell => ({ text, isStrong: true });

/** The day's change with its sign; a rise has the colour of calls. */
export function increase(value: number, text = formatNumber(value, 2)): TipCell {
  const color = CHART_OI_COLORS[value >= 0 ? 'call' : 'put'].text;
  return { text: value >= 0 ? `+${text}` : text, color };
}

export function termTipTitle(
  text: string,
  { daysToExpiry, expDate }: Pick<TermTip, 'daysToExpiry' | 'expDate'>,
): string {
  const days = isFiniteNumber(daysToExpiry) ? `${Math.round(daysToExpiry)}天` : '';
  const remaining = expDate ? calculateTimeRemaining(expDate) : days;
  return tipTitle(text, ...(remaining ? [{ text: `· ${remaining}`, color: 'var(--muted-foreground)' }] : []));
}

const known = (label: string, value: Figure, isStrong = false): TipRow[] =>
  value === null ? [] : [[label, { text: formatNumber(value), isStrong }]];

function changeRow(label: string, { tdayVal, ydayVal }: TermTip, usePercentageDiff: boolean): TipRow[] {
  if (tdayVal === null || ydayVal === null) return [];
  const { text, value } = formatTermDiffText(tdayVal, ydayVal, usePercentageDiff);
  return [[label, { text, color: getColorByParsedNumberSign(value) }]];
}

export function renderFutureTermTooltipContent(input: FutureTermTip): string {
  const { exp, tdayVal, ydayVal, oiTday = null, oiYday = null, usePercentageDiff = true } = input;
  const price = [
    ...known('现值', tdayVal, true),
    ...known('昨收', ydayVal),
    ...changeRow('涨幅', input, usePercentageDiff),
  ];
  const head = termTipTitle(`期货 ${formatYYMM(exp)}`, input) + tipRows(price);
  if (oiTday === null) return head;
  const interest: TipRow[] = [
    ['今仓', strong(oiTday)],
    ['昨仓', oiYday ?? MISSING],
    ['增仓', oiYday === null ? MISSING : increase(oiTday - oiYday, String(oiTday - oiYday))],
  ];
  return head + tipTitle('持仓量') + tipRows(interest);
}

export function renderSimpleTermTooltipContent(input: TermTip & { usePercentageDiff?: boolean }): string {
  const { exp, tdayVal, ydayVal, usePercentageDiff = false } = input;
  return (
    termTipTitle(formatYYMM(exp), input) +
    tipRows([
      ...known('现值:', tdayVal),
      ...known('昨收:', ydayVal),
      ...changeRow('日差:', input, usePercentageDiff),
    ])
  );
}

/** What every tip tells of its month. */
export function monthTip({ value_tday, value_yday, expirations }: VolatilityTermData, exp: string): TermTip {
  const days = value_tday[exp]?.[0];
  return {
    exp,
    tdayVal: finiteEntry(value_tday, exp),
    ydayVal: finiteEntry(value_yday, exp),
    daysToExpiry: isFiniteNumber(days) ? days : null,
    expDate: expirations?.find((month) => month.exp === exp)?.expDate,
  };
}
