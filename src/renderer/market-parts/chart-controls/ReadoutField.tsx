import { formatNumber } from '@/shared-core/format/numbers';

/** With the decimals of its tick; four at most while the tick is not known. */
export const formatPrice = (value: number, priceDecimals: number | undefined): string =>
  formatNumber(value, priceDecimals ?? 4, priceDecimals);

interface Props {
  label: string;
  /** Without one the field is left out. */
  value: number | undefined;
  color?: string;
  decimals?: number;
  priceDecimals?: number;
}

export function Field({ label, value, color, decimals = 4, priceDecimals }: Props) {
  if (value === undefined) return null;
  return (
    <span>
      <span className="text-muted-foreground">{label}</span>{' '}
      <span className="font-medium" style={{ color }}>
        {priceDecimals === undefined ? formatNumber(value, decimals) : formatPrice(value, priceDecimals)}
      </span>
    </span>
  );
}
