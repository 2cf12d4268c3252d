import { type KeyboardEvent, useId, useState } from 'react';
import { calculateChangePercentage } from '@/shared-core/format/numbers';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { Sentiment } from '@/strategy-core/definitions/categories';
import { formatPercentValue } from '@/strategy-core/display/formatters';
import { FORMAT_FLAGS, type PriceFormat } from '@/strategy-core/format/price-format';
import { cn } from '@/ui/cn';
import { Input } from '@/ui/Input';

interface Props {
  sentiment: Sentiment;
  /** A price, or the size of a move either way. */
  targetPrice: number;
  currentPrice: number;
  priceFormat: PriceFormat;
  onTargetChange: (value: number) => void;
}

/** Where the user expects the price. Only what he has typed counts, when he leaves the field. */
export function PriceInput({ sentiment, targetPrice, currentPrice, priceFormat, onTargetChange }: Props) {
  const id = useId();
  const [typed, setTyped] = useState<string>();
  const isMove = sentiment === Sentiment.Directional;
  const value = typed === undefined ? targetPrice : priceFormat.parse(typed);
  const isValid = value > 0;

  const write = (price: number) => priceFormat.format(price, FORMAT_FLAGS.NO_CURRENCY);

  const commit = () => {
    setTyped(undefined);
    if (typed !== undefined && isValid && write(value) !== write(targetPrice)) onTargetChange(value);
  };
  const handleKey = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.nativeEvent.isComposing) return;
    if (event.key === 'Enter') event.currentTarget.blur();
    if (event.key === 'Escape') setTyped(undefined);
  };
  return (
    <div className="flex flex-col gap-1">
      <label htmlFor={id} className="text-muted-foreground">
        {isMove ? '预期波动' : '目标价格'}
      </label>
      <div className="flex items-center gap-2">
        <div className="relative w-28">
          {priceFormat.prefix && (
            <span aria-hidden="true" className="absolute inset-y-0 left-2 flex items-center">
              {priceFormat.prefix}
            </span>
          )}
          <Input
            id={id}
            size="sm"
            inputMode="decimal"
            className={cn('tabular-nums', priceFormat.prefix && 'pl-6')}
            aria-invalid={!isValid}
            value={typed ?? write(targetPrice)}
            onChange={({ target }) => setTyped(target.value)}
            onBlur={commit}
            onKeyDown={handleKey}
          />
        </div>
        <Distance
          percentage={calculateChangePercentage(
            currentPrice,
            isMove ? currentPrice + targetPrice : targetPrice,
          )}
          isMove={isMove}
        />
      </div>
    </div>
  );
}

/** From the present price to the target. */
function Distance({ percentage, isMove }: { percentage: number; isMove: boolean }) {
  if (percentage === 0) return <span className="w-14" />;
  return (
    <span
      className="w-14 font-semibold tabular-nums"
      style={{ color: isMove ? 'var(--primary-ink)' : getColorByNumberSign(percentage) }}
    >
      {isMove ? `±${formatPercentValue(percentage)}` : formatPercentValue(percentage, true)}
    </span>
  );
}
