import { memo } from 'react';
import { formatExactPrice } from '@/shared-core/format/prices';
import { cn } from '@/ui/cn';
import { usePriceDecimals } from './price-decimals';

interface Props {
  instrumentId: string;
  /** "--" stands for a missing one. */
  price: number | null | undefined;
  className?: string;
}

/** A price that stands, with the decimals of its contract. */
export const PriceCell = memo(function PriceCell({ instrumentId, price, className }: Props) {
  const decimals = usePriceDecimals(instrumentId);
  if (price === null || price === undefined) return <span className="text-muted-foreground">--</span>;
  const text = decimals === undefined ? formatExactPrice(price) : price.toFixed(decimals);
  return <span className={cn('whitespace-nowrap tabular-nums', className)}>{text}</span>;
});
