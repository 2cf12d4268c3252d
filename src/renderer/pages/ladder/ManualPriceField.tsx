import { ChevronDownIcon, ChevronUpIcon } from 'lucide-react';
import { useState } from 'react';
import { acceptNumberText } from '@/components/number-input/number-text';
import { cn } from '@/ui/cn';
import { fieldSurface } from '@/ui/surface';
import { formatLadderPrice } from '../../shared/order-tickets/ticket/ticket-prices';

interface Props {
  /** None follows the other side of the market; NaN stands for a text that is no price yet. */
  price: number | undefined;
  tick: number;
  onChange: (price: number | undefined) => void;
  onStep: (direction: 1 | -1) => void;
  isInvalid: boolean;
}

/** One between two price steps stays as it is: rounded it would read like a price that could be sent. */
function formatRestingPrice(price: number, tick: number): string {
  const text = formatLadderPrice(price, tick);
  return Number(text) === price ? text : String(price);
}

const readPrice = (text: string) => (text === '' ? undefined : /\d/.test(text) ? Number(text) : Number.NaN);

/** The price of the quick orders, as long as the user wants one of his own. */
export function ManualPriceField({ price, tick, isInvalid, onChange, onStep }: Props) {
  /** While it says what the price is, the user goes on reading what he has typed. */
  const [typed, setTyped] = useState('');
  const isTyped = Object.is(readPrice(typed), price);
  const text = isTyped ? typed : price === undefined ? '' : formatRestingPrice(price, tick);
  const stepButton = (direction: 1 | -1) => (
    <button
      type="button"
      tabIndex={-1}
      aria-label={direction > 0 ? '提高价格' : '降低价格'}
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => onStep(direction)}
      className="flex flex-1 items-center justify-center text-muted-foreground hover:bg-secondary hover:text-foreground"
    >
      {direction > 0 ? <ChevronUpIcon className="size-3" /> : <ChevronDownIcon className="size-3" />}
    </button>
  );
  return (
    <div
      className={cn(
        fieldSurface,
        'relative h-8 rounded-md outline-offset-[-1px] outline-ring has-focus-visible:outline-2',
        'has-aria-invalid:border-destructive has-aria-invalid:outline-destructive',
      )}
    >
      <input
        type="text"
        inputMode="decimal"
        autoComplete="off"
        spellCheck={false}
        aria-label="委托价格"
        aria-invalid={isInvalid || undefined}
        placeholder="对价"
        className="h-full w-full min-w-0 bg-transparent pr-6 pl-1 text-right text-xs tabular-nums outline-hidden"
        value={text}
        onChange={({ target }) => {
          const accepted = acceptNumberText(target.value);
          if (accepted === undefined) return;
          setTyped(accepted);
          onChange(readPrice(accepted));
        }}
        onKeyDown={(event) => {
          if (event.altKey || event.ctrlKey || event.metaKey) return;
          if (event.key !== 'ArrowUp' && event.key !== 'ArrowDown') return;
          event.preventDefault();
          onStep(event.key === 'ArrowUp' ? 1 : -1);
        }}
        onBlur={() => {
          setTyped('');
          if (Number.isNaN(price)) onChange(undefined);
        }}
      />
      <span className="absolute inset-y-0 right-0 flex w-5 flex-col overflow-hidden rounded-r-md">
        {stepButton(1)}
        {stepButton(-1)}
      </span>
    </div>
  );
}
