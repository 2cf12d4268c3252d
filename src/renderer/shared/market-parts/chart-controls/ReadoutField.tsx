import { formatNumber } from '@/shared-core/format/numbers';
import { formatTickPrice } from '@/shared-core/format/prices';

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
        {priceDecimals === undefined ? formatNumber(value, decimals) : formatTickPrice(value, priceDecimals)}
      </span>
    </span>
  );
}
