import { type TipCell, tipRows, tipTitle } from '@/components/charts/tip-markup';
import { formatNumber, isFiniteNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { BASE_COLORS } from '@/ui/colors';
import type { HoveredItem } from './chart-description';
import type { SmilePoint, VolatilityExpiryData } from './expiry-data';
import { CHART_OI_COLORS } from './open-interest-series';
import { TODAY_VOLATILITY, YESTERDAY_VOLATILITY } from './smile-looks';
import { readStrikeOpenInterestValue, type StrikeRecords, seriesBaseName } from './strike-open-interest';

export const ATM_POINT = 'atm_volatility_point';

const figure = (value: unknown): string => {
  const number = value === '' ? null : toFiniteNumberOrNull(value);
  return number === null ? '--' : formatNumber(number, 2, 2);
};

const pairOf = ({ value }: HoveredItem): readonly unknown[] => (Array.isArray(value) ? value : []);

const findVolatilityValue = (points: readonly SmilePoint[] | undefined, strike: unknown) =>
  points?.find(([at]) => at === strike)?.[1];

type OpenInterestData = StrikeRecords & Pick<VolatilityExpiryData, 'delta_tday_call' | 'delta_tday_put'>;

/** The tip of an open-interest bar, for every chart that has some. */
export function formatOptionBarTooltip(item: HoveredItem, expiryData: OpenInterestData): string {
  const strike = toFiniteNumberOrNull(pairOf(item)[0]);
  if (strike === null) return '';
  const isCall = seriesBaseName(item.seriesName).includes('_c');
  const side = isCall ? 'c' : 'p';
  const colors = CHART_OI_COLORS[isCall ? 'call' : 'put'];
  const previous = readStrikeOpenInterestValue(expiryData[`strike_poi_${side}`], strike) ?? 0;
  const change = readStrikeOpenInterestValue(expiryData[`strike_oid_${side}`], strike) ?? 0;
  const delta = findVolatilityValue(isCall ? expiryData.delta_tday_call : expiryData.delta_tday_put, strike);
  const deltaCell: TipCell = isFiniteNumber(delta)
    ? { text: `Δ: ${delta.toFixed(2)}`, color: CHART_OI_COLORS[delta >= 0 ? 'call' : 'put'].text }
    : { text: 'Δ: --' };
  return (
    tipTitle(
      { text: `${isCall ? '看涨期权' : '看跌期权'} ${formatNumber(strike)}`, color: colors.text },
      deltaCell,
    ) +
    tipRows([
      [{ text: '今持仓:', dot: 'transparent' }, previous + change],
      [{ text: '昨持仓:', dot: colors.previous }, previous],
      [{ text: '日增仓:', dot: colors.current }, change],
    ])
  );
}

const SELL = { text: '卖价', color: 'var(--zent-red)' };
const BUY = { text: '买价', color: 'var(--zent-green)' };

function todayTip(strike: unknown, data: VolatilityExpiryData): string {
  const quote = (side: string, price: TipCell, points: readonly SmilePoint[] | undefined) => [
    { ...price, text: `${side}${price.text}:` },
    figure(findVolatilityValue(points, strike)),
  ];
  return (
    tipTitle(`行权价: ${formatNumber(strike)}`) +
    tipRows([
      [
        `${TODAY_VOLATILITY}:`,
        {
          text: figure(findVolatilityValue(data.theovol_tday, strike)),
          color: BASE_COLORS.purple,
          isStrong: true,
        },
      ],
    ]) +
    tipTitle('市场报价:') +
    tipRows([
      quote('看跌', SELL, data.mktvol_tday_put_ask),
      quote('看跌', BUY, data.mktvol_tday_put_bid),
      quote('看涨', SELL, data.mktvol_tday_call_ask),
      quote('看涨', BUY, data.mktvol_tday_call_bid),
    ])
  );
}

/** What the items of a month's smile say when the pointer rests on them. */
export const createVolatilityTooltipFormatter =
  (data: VolatilityExpiryData) =>
  (item: HoveredItem): string => {
    const { seriesName = '', componentType, name } = item;
    const [first, second] = pairOf(item);
    if (!seriesName) return '';
    // A line across the plot also bears the name of its series.
    if (componentType === 'markLine') {
      const label = name === 'today_forward' ? '合成标的现价' : '合成标的昨收';
      return tipTitle(`${label}: ${formatNumber(item.value)}`);
    }
    if (seriesName.includes(TODAY_VOLATILITY)) return todayTip(first, data);
    if (seriesName.includes(YESTERDAY_VOLATILITY)) {
      const value = { text: figure(second), color: BASE_COLORS.lightgray, isStrong: true };
      return tipTitle(`行权价: ${formatNumber(first)}`) + tipRows([[`${YESTERDAY_VOLATILITY}:`, value]]);
    }
    if (seriesName === ATM_POINT) {
      const color = BASE_COLORS.purple;
      return (
        tipTitle({ text: 'ATM波动率', color }) +
        tipRows([
          ['合成标的:', formatNumber(first)],
          ['ATM隐波:', { text: formatNumber(second, 2), color, isStrong: true }],
        ])
      );
    }
    return seriesName.includes('strike_') ? formatOptionBarTooltip(item, data) : '';
  };
