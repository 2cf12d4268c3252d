/*
 * Stacks a signed percentage change above its price, both aligned to the right. The sign of the
 * change picks the colour, as the fill of a pill by default or as the colour of the text in the
 * other variant.
 */
import { memo } from 'react';
import { NumberChangeIndicator } from '@/components/values/NumberChangeIndicator';
import { formatNumberWithSign } from '@/shared-core/format/numbers';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { cn } from '@/ui/cn';

type PriceWithChangeProps = {
  value: unknown;
  /** In percent: 1.5 is a rise of 1.5 %. */
  changePercentageNumber: number;
  /**
   * Goes to the price alone; the percentage has its own format.
   */
  precision?: number;
  variant?: 'background' | 'text';
  id?: string;
  /**
   * Lands on the percentage, while `containerClassName` goes to the column around both.
   */
  className?: string;
  containerClassName?: string;
};

/**
 * Zero falls through to the neutral fill, and so does NaN, for which both comparisons are false.
 */
function pillFill(change: number): string {
  if (change > 0) return 'bg-zent-red';
  return change < 0 ? 'bg-zent-green' : 'bg-neutral-fill';
}

/** A percentage change above its price. */
export const PriceWithChange = memo(function PriceWithChange({
  value,
  changePercentageNumber,
  precision = 4,
  variant = 'background',
  id,
  className,
  containerClassName,
}: PriceWithChangeProps) {
  const isPill = variant === 'background';
  return (
    <div className={cn('flex flex-col items-end gap-0.5', containerClassName)}>
      <span
        className={cn(
          isPill && 'rounded-sm px-1 text-2xs font-semibold text-on-fill',
          isPill && pillFill(changePercentageNumber),
          className,
        )}
        style={isPill ? undefined : { color: getColorByParsedNumberSign(changePercentageNumber) }}
      >
        {formatNumberWithSign(changePercentageNumber)}%
      </span>
      <NumberChangeIndicator value={value} precision={precision} id={id} className="text-right" />
    </div>
  );
});
