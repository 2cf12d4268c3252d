import { type TipCell, tipRows, tipTitle } from '@/components/charts/tip-markup';
import { formatNumber } from '@/shared-core/format/numbers';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { CHART_OI_COLORS } from '../smile/open-interest-series';
import { finiteEntry, type VolatilityTermData } from './term-data';
import { increase, MISSING, monthTip, strong, type TermTip, type TipRow, termTipTitle } from './term-tips';

const shown = (value: number | null) => (value === null ? MISSING : formatNumber(value, 2));

function interestRows(callToday: number, callBefore: number, putToday: number, putBefore: number): TipRow[] {
  const side = (
    text: string,
    colors: { text: string; current: string },
    today: number,
    before: number,
  ): TipRow => [
    { text, color: colors.text, dot: colors.current },
    strong(today),
    before,
    increase(today - before, String(today - before)),
  ];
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

interface AtmvTermTip extends TermTip {
  readonly callOiTday?: number | null;
  readonly callOiYday?: number | null;
  readonly putOiTday?: number | null;
  readonly putOiYday?: number | null;
}

/** The volatility at the money of one month, and the open interest of its options where all of it is known. */
export function renderAtmvTermTooltipContent({
  exp,
  tdayVal,
  ydayVal,
  daysToExpiry,
  expDate,
  ...interest
}: AtmvTermTip): string {
  const change = tdayVal === null || ydayVal === null ? null : Number(formatNumber(tdayVal - ydayVal, 2));
  const changeCell: TipCell = {
    text: change === null ? MISSING : `${change >= 0 ? '+' : ''}${change}`,
    color: change ? getColorByParsedNumberSign(change) : undefined,
  };
  const head =
    termTipTitle(`${formatYYMM(exp)} 平值隐波`, { daysToExpiry, expDate }) +
    tipRows([
      ['今日波动率', strong(shown(tdayVal))],
      ['昨日波动率', shown(ydayVal)],
      ['波动率变化', changeCell],
    ]);
  const { callOiTday, callOiYday, putOiTday, putOiYday } = interest;
  if (callOiTday == null || callOiYday == null || putOiTday == null || putOiYday == null) return head;
  return head + tipTitle('月总持仓量') + tipRows(interestRows(callOiTday, callOiYday, putOiTday, putOiYday));
}

export const atmvTip = (term: VolatilityTermData, exp: string): string =>
  renderAtmvTermTooltipContent({
    ...monthTip(term, exp),
    callOiTday: finiteEntry(term.oi_tday_call, exp),
    callOiYday: finiteEntry(term.oi_yday_call, exp),
    putOiTday: finiteEntry(term.oi_tday_put, exp),
    putOiYday: finiteEntry(term.oi_yday_put, exp),
  });
