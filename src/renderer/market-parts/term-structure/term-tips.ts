/*
 * Writes the tips of the term structure charts as markup: a title with the month and its days
 * left, rows of figures, and a table of open interest where that is known. The figures a tip
 * always needs are gathered by monthTip, and the render functions turn them into rows of cells. An
 * unknown figure is null throughout and either loses its row or reads as two dashes, while 0 is a
 * figure like others and is printed.
 */
import { type TipCell, tipRows, tipTitle } from '@/components/charts/tip-markup';
import { formatNumber, isFiniteNumber } from '@/shared-core/format/numbers';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { CHART_OI_COLORS } from '../smile/open-interest-series';
import { finiteEntry, type VolatilityTermData } from './term-data';
import { formatTermDiffText } from './term-tables';

/**
 * Null means unknown, which is not the same as 0.
 */
type Figure = number | null;

interface TermTip {
  readonly exp: string;
  readonly tdayVal: Figure;
  readonly ydayVal: Figure;
  readonly daysToExpiry?: Figure;
}

interface FutureTermTip extends TermTip {
  readonly oiTday?: Figure;
  readonly oiYday?: Figure;
  readonly usePercentageDiff?: boolean;
}

interface AtmvTermTip extends TermTip {
  readonly callOiTday?: Figure;
  readonly callOiYday?: Figure;
  readonly putOiTday?: Figure;
  readonly putOiYday?: Figure;
}

/**
 * The label comes first, then one cell a column.
 */
type Row = readonly (TipCell | string | number)[];

const MISSING = '--';
const shown = (value: Figure) => (value === null ? MISSING : formatNumber(value, 2));
const strong = (text: string | number): TipCell => ({ text, isStrong: true });

/** The day's change with its sign; a rise has the colour of calls. */
function increase(value: number, text = formatNumber(value, 2)): TipCell {
  // No change counts as a rise and reads +0. A negative number brings its own sign, so only the
  // plus has to be added.
  const color = CHART_OI_COLORS[value >= 0 ? 'call' : 'put'].text;
  return { text: value >= 0 ? `+${text}` : text, color };
}

function title(text: string, days: Figure | undefined): string {
  // Days are rounded to whole ones, 12.6 to 13; without a finite number the title ends after the
  // text.
  const suffix = isFiniteNumber(days)
    ? [{ text: `· ${Math.round(days)}天`, color: 'var(--muted-foreground)' }]
    : [];
  return tipTitle(text, ...suffix);
}

/**
 * Returns a list of one row or none, so that spreading it leaves no gap for an unknown figure.
 */
const known = (label: string, value: Figure, isStrong = false): Row[] =>
  value === null ? [] : [[label, { text: formatNumber(value), isStrong }]];

function changeRow(label: string, { tdayVal, ydayVal }: TermTip, usePercentageDiff: boolean): Row[] {
  // A change needs both days; the row is left out rather than measured against nothing.
  if (tdayVal === null || ydayVal === null) return [];
  const { text, value } = formatTermDiffText(tdayVal, ydayVal, usePercentageDiff);
  return [[label, { text, color: getColorByParsedNumberSign(value) }]];
}

export function renderFutureTermTooltipContent(input: FutureTermTip): string {
  // The change is a percentage by default here, but a difference in
  // renderSimpleTermTooltipContent, so a caller that serves both should say which it wants.
  const { exp, tdayVal, ydayVal, oiTday = null, oiYday = null, usePercentageDiff = true } = input;
  const price = [
    ...known('现值', tdayVal, true),
    ...known('昨收', ydayVal),
    ...changeRow('涨幅', input, usePercentageDiff),
  ];
  const head = title(`期货 ${formatYYMM(exp)}`, input.daysToExpiry) + tipRows(price);
  // Yesterday's open interest alone is not shown: without today's the tip ends after the prices.
  if (oiTday === null) return head;
  // With 620 today and 500 yesterday the last row reads +120. If yesterday's is unknown, it and
  // the change read as dashes, but today's stays.
  const interest: Row[] = [
    ['今仓', strong(oiTday)],
    ['昨仓', oiYday ?? MISSING],
    ['增仓', oiYday === null ? MISSING : increase(oiTday - oiYday, String(oiTday - oiYday))],
  ];
  return head + tipTitle('持仓量') + tipRows(interest);
}

function interestRows(callToday: number, callBefore: number, putToday: number, putBefore: number): Row[] {
  // One row for calls or puts under the headings today, yesterday and change; the dot takes the
  // colour of the bars for the change.
  const side = (
    text: string,
    colors: { text: string; current: string },
    today: number,
    before: number,
  ): Row => [
    { text, color: colors.text, dot: colors.current },
    strong(today),
    before,
    increase(today - before, String(today - before)),
  ];
  // Puts divided by calls, or null where there are no calls to divide by. With 300 puts, 400 calls
  // today and 500 before, the ratio goes from 0.6 to 0.75, a change of +0.15.
  const ratio = (puts: number, calls: number) => (calls === 0 ? null : puts / calls);
  const [today, before] = [ratio(putToday, callToday), ratio(putBefore, callBefore)];
  return [
    ['', '今', '昨', '增'],
    side('Call', CHART_OI_COLORS.call, callToday, callBefore),
    side('Put', CHART_OI_COLORS.put, putToday, putBefore),
    [
      'PCR值',
      strong(shown(today)),
      shown(before),
      today === null || before === null ? MISSING : increase(today - before),
    ],
  ];
}

function renderAtmvTermTooltipContent(input: AtmvTermTip): string {
  const { exp, tdayVal, ydayVal } = input;
  const { callOiTday = null, callOiYday = null, putOiTday = null, putOiYday = null } = input;
  // Rounded before the sign and colour are chosen, so that they agree with the text: a change of
  // 0.004 becomes 0, reads +0 and gets no colour.
  const change = tdayVal === null || ydayVal === null ? null : Number(formatNumber(tdayVal - ydayVal, 2));
  const changeCell: TipCell = {
    text: change === null ? MISSING : `${change >= 0 ? '+' : ''}${change}`,
    color: change ? getColorByParsedNumberSign(change) : undefined,
  };
  const head =
    title(`${formatYYMM(exp)} 平值隐波`, input.daysToExpiry) +
    tipRows([
      ['今日波动率', strong(shown(tdayVal))],
      ['昨日波动率', shown(ydayVal)],
      ['波动率变化', changeCell],
    ]);
  // The table compares both sides on both days, so one missing figure of the four leaves all of it
  // out.
  if (callOiTday === null || callOiYday === null || putOiTday === null || putOiYday === null) return head;
  return head + tipTitle('月总持仓量') + tipRows(interestRows(callOiTday, callOiYday, putOiTday, putOiYday));
}

export function renderSimpleTermTooltipContent(input: TermTip & { usePercentageDiff?: boolean }): string {
  // Unlike the tip for volatilities at the money, unknown figures lose their rows here instead of
  // showing dashes.
  const { exp, tdayVal, ydayVal, usePercentageDiff = false } = input;
  return (
    title(formatYYMM(exp), input.daysToExpiry) +
    tipRows([
      ...known('现值:', tdayVal),
      ...known('昨收:', ydayVal),
      ...changeRow('日差:', input, usePercentageDiff),
    ])
  );
}

/** What every tip tells of its month. */
export function monthTip(
  { value_tday, value_yday }: Pick<VolatilityTermData, 'value_tday' | 'value_yday'>,
  exp: string,
): TermTip {
  // The days left come from today's record, so a month known only from yesterday has a title
  // without them.
  const days = value_tday[exp]?.[0];
  return {
    exp,
    tdayVal: finiteEntry(value_tday, exp),
    ydayVal: finiteEntry(value_yday, exp),
    daysToExpiry: isFiniteNumber(days) ? days : null,
  };
}

/**
 * Adds the month's open interest of calls and puts to the shared figures; those not found come as
 * null and suppress the table.
 */
export const atmvTip = (term: VolatilityTermData, exp: string): string =>
  renderAtmvTermTooltipContent({
    ...monthTip(term, exp),
    callOiTday: finiteEntry(term.oi_tday_call, exp),
    callOiYday: finiteEntry(term.oi_yday_call, exp),
    putOiTday: finiteEntry(term.oi_tday_put, exp),
    putOiYday: finiteEntry(term.oi_yday_put, exp),
  });
