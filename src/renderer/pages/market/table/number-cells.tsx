import type { ReactNode } from 'react';
import { GaugeChart } from '@/components/charts/GaugeChart';
import { NumberChangeIndicator } from '@/components/values/NumberChangeIndicator';
import { WarningTips } from '@/components/values/WarningTips';
import { formatNumber, formatNumberWithSign, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { ChangePercentBadge } from '../../../ground/figures/ChangePercentBadge';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';
import type { MarketField, MarketRow } from '../data/live-market';
import { type LiveValue, RealtimeField } from '../data/RealtimeField';
import { ProgressBar } from './ProgressBar';
import { useMarketTableUi } from './table-context';

type Draw = (value: number) => ReactNode;

/** A figure that follows the market, or the mark of a missing one. */
export function LiveNumberCell({ row, field, draw }: { row: MarketRow; field: MarketField; draw: Draw }) {
  const format = (value: LiveValue) => {
    const number = toFiniteNumberOrNull(value);
    return number === null ? <WarningTips /> : draw(number);
  };
  return <RealtimeField product={row.product} field={field} fallback={row[field]} format={format} />;
}

export function PriceCell({ row, value }: { row: MarketRow; value: number }) {
  const decimals = useMarketTableUi().priceDecimals(row);
  if (!isUsablePrice(value)) return <WarningTips />;
  return (
    <NumberChangeIndicator
      id={`market-price-${row.product}`}
      value={value}
      customFormatter={decimals === undefined ? formatNumber : (price) => price.toFixed(decimals)}
      className="text-sm"
    />
  );
}

const signed = (value: number, text: string) => (
  <span style={{ color: getColorByParsedNumberSign(text) }}>
    {value > 0 ? formatNumberWithSign(text) : text}
  </span>
);

export const drawNumber: Draw = (value) => formatNumber(value, 2, 2);
export const drawChange: Draw = (value) => <ChangePercentBadge value={value * 100} />;
export const drawSigned: Draw = (value) => signed(value, formatNumber(value, 2, 2));
/** The colour says whether it is a premium. */
export const drawPremium: Draw = (value) => {
  const text = formatNumber(value, 2, 2);
  return <span style={{ color: getColorByParsedNumberSign(text) }}>{text}</span>;
};
export const drawSkew: Draw = (value) => <span className="text-skew">{formatNumber(value, 2, 2)}</span>;
export const drawPercentile: Draw = (value) => <ProgressBar value={Math.round(value)} />;
export const drawGauge: Draw = (value) => <GaugeChart value={Math.round(value)} width={100} height={36} />;

/** The faster volatility moves, the stronger the ground; half a point in five minutes is full strength. */
function valphaBackground(value: number): string {
  const strength = Math.round(Math.min(1, Math.abs(value) / 0.5) * 30);
  return `color-mix(in srgb, ${getColorByParsedNumberSign(value)} ${strength}%, transparent)`;
}

export const drawSpeed: Draw = (value) => (
  <span className="rounded-sm px-1.5 py-0.5" style={{ background: valphaBackground(value) }}>
    {signed(value, formatNumber(value, 3, 3))}
  </span>
);
