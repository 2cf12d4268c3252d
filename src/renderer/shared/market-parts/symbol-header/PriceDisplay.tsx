import { NumberChangeIndicator } from '@/components/values/NumberChangeIndicator';
import { formatNumberWithSign } from '@/shared-core/format/numbers';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

interface Props {
  price: number | null;
  /** In percent; none while the previous close is not known. */
  percentageChange: number | null;
  precision?: number;
}

/** The underlying's price, large, over its change since the previous close. */
export function PriceDisplay({ price, percentageChange, precision = 4 }: Props) {
  const hasPrice = isDisplayablePrice(price);
  return (
    <div className="flex flex-col items-start tabular-nums">
      <span className="text-2xl leading-7 font-semibold lg:text-xl">
        {hasPrice ? (
          <NumberChangeIndicator
            value={price}
            customFormatter={(shown) => shown.toFixed(precision)}
            showChangeIndicator
          />
        ) : (
          '—'
        )}
      </span>
      {hasPrice && percentageChange !== null ? (
        <Tooltip delayDuration={120}>
          <TooltipTrigger asChild>
            <span
              className="text-sm font-medium lg:text-xs"
              style={{ color: getColorByNumberSign(percentageChange) }}
            >
              {formatNumberWithSign(percentageChange)}%
            </span>
          </TooltipTrigger>
          <TooltipContent side="bottom">以交易所收盘价计算涨幅</TooltipContent>
        </Tooltip>
      ) : (
        <span className="text-muted-foreground">—</span>
      )}
    </div>
  );
}
