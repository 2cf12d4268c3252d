import { NumberChangeIndicator } from '@/components/values/NumberChangeIndicator';
import { formatNumber } from '@/shared-core/format/numbers';
import { formatTickPrice } from '@/shared-core/format/prices';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';

interface PriceProps {
  price: number | null | undefined;
  /** Of the price's step; without it as many as the price needs, four at most. */
  decimals?: number | undefined;
}

interface LatestPriceProps extends PriceProps {
  /** The digits that changed since the last price under the same id are coloured. */
  priceIndicatorId?: string | undefined;
}

interface ChangeProps extends PriceProps {
  preClose?: number | undefined;
}

export function ProductExpirationLatestPrice({ price, priceIndicatorId, decimals }: LatestPriceProps) {
  if (price === null || price === undefined) return null;
  return (
    <NumberChangeIndicator
      key={priceIndicatorId}
      id={priceIndicatorId}
      value={price}
      precision={4}
      customFormatter={decimals === undefined ? undefined : (value) => value.toFixed(decimals)}
      className="hidden text-sm font-semibold tabular-nums @min-[28rem]:inline"
    />
  );
}

/** Until the first quote nobody knows the previous close, and so no change. */
export function ProductExpirationChange({ price, preClose, decimals }: ChangeProps) {
  if (price === null || price === undefined || !preClose) return null;
  const change = price - preClose;
  const isRise = change >= 0;
  const percentage = (change / preClose) * 100;
  return (
    <span
      className="hidden whitespace-nowrap tabular-nums @min-[22rem]:inline"
      style={{ color: getColorByNumberSign(isRise ? 1 : -1) }}
    >
      {isRise ? '▲' : '▼'}
      <span className="hidden @min-[24rem]:inline">{formatTickPrice(Math.abs(change), decimals)}</span>(
      {formatNumber(percentage, 2)}%)
    </span>
  );
}

/** The latest price and the way there from the previous close. */
export function ProductExpirationPrice(props: LatestPriceProps & ChangeProps) {
  return (
    <>
      <ProductExpirationLatestPrice {...props} />
      <ProductExpirationChange {...props} />
    </>
  );
}
