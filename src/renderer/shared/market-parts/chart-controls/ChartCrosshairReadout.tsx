import { memo } from 'react';
import { formatNumber, formatNumberWithSign } from '@/shared-core/format/numbers';
import { formatTickPrice } from '@/shared-core/format/prices';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { BASE_COLORS } from '@/ui/colors';
import { Field } from './ReadoutField';

const OHLC_KEYS = [
  'time',
  'changeLabel',
  'open',
  'high',
  'low',
  'close',
  'volume',
  'volatility',
  'skew',
  'rv',
  'openInterest',
  'priceChangePercent',
] as const;

type Texts = {
  readonly time?: string;
  /** Since when the price has changed, where that goes without saying nowhere else. */
  readonly changeLabel?: string;
};
export type CrosshairData = Texts & {
  readonly [Key in Exclude<(typeof OHLC_KEYS)[number], keyof Texts>]?: number;
};

interface Props {
  data: CrosshairData | null | undefined;
  density?: 'full' | 'compact';
  priceDecimals?: number;
}

const isSame = (one: Props, other: Props) =>
  one.density === other.density &&
  one.priceDecimals === other.priceDecimals &&
  Boolean(one.data) === Boolean(other.data) &&
  OHLC_KEYS.every((key) => one.data?.[key] === other.data?.[key]);

/** The bar under the crosshair in one line above its chart. A field is there whole or not at all. */
export const ChartCrosshairReadout = memo(function ChartCrosshairReadout(props: Props) {
  const { data, density = 'full', priceDecimals } = props;
  if (!data) return null;
  const { time, close, changeLabel, priceChangePercent: change } = data;
  const color = getColorByNumberSign(change ?? 0);
  const price = priceDecimals === undefined ? {} : { priceDecimals };
  return (
    <div className="pointer-events-none flex h-4 flex-wrap gap-x-2 overflow-hidden text-2xs/4 whitespace-nowrap tabular-nums select-none">
      {time && <span className="text-muted-foreground">{time}</span>}
      {close !== undefined && (
        <span className="font-semibold" style={{ color }}>
          {formatTickPrice(close, priceDecimals)}
        </span>
      )}
      {change !== undefined && (
        <span>
          {changeLabel && <span className="text-muted-foreground">{changeLabel} </span>}
          <span style={{ color }}>{formatNumberWithSign(formatNumber(change, 4))}%</span>
        </span>
      )}
      {density === 'full' && (
        <>
          <Field label="开" value={data.open} {...price} />
          <Field label="高" value={data.high} {...price} />
          <Field label="低" value={data.low} {...price} />
          <Field label="收" value={close} {...price} />
        </>
      )}
      <Field label="隐波" value={data.volatility} decimals={2} color={BASE_COLORS.purple} />
      {density === 'full' && (
        <>
          <Field label="实波" value={data.rv} decimals={2} color="var(--zent-rv)" />
          <Field label="偏度" value={data.skew} decimals={2} color="var(--zent-skew)" />
          <Field label="成交量" value={data.volume} decimals={0} />
          <Field label="持仓量" value={data.openInterest} decimals={0} />
        </>
      )}
    </div>
  );
}, isSame);
