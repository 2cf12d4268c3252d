import { NumberInput } from '@/components/number-input/NumberInput';
import { getTickPrecision, roundPriceToTick } from '@/shared-core/format/prices';
import { isCombination } from '../prices/quoted-price';
import type { TicketLeg } from '../ticket/ticket-draft';

interface Props {
  leg: TicketLeg;
  /** Options are never given away; a combination may stand at 0 and below. */
  isStrategy: boolean;
  disabled: boolean;
  onChange: (price: number) => void;
}

export function TicketPriceInput({ leg, isStrategy, disabled, onChange }: Props) {
  const { label, price, priceStep, productClass } = leg;
  const step = priceStep || 1;
  const least = isStrategy ? step : 0;
  // Where nobody knows the step, as many as the price has.
  const digits = getTickPrecision(priceStep) ?? Math.max(2, getTickPrecision(price) ?? 0);
  return (
    <NumberInput
      aria-label={`${label} 委托价格`}
      className="h-7"
      value={price}
      step={step}
      fractionDigits={digits}
      disabled={disabled}
      onChange={(next) => onChange(roundPriceToTick(next, priceStep))}
      {...(!isCombination(productClass) && { min: least })}
    />
  );
}
