import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { Button } from '@/ui/Button';
import { isSecondHalf } from '@/ui/double-click';
import { ladderOpponentAvailability } from '../../shared/trading/instruments/ladder-prices';
import { useCombinationDisplayQuote } from '../../shared/trading/instruments/use-combination-display-quote';
import type { LadderContract } from './use-ladder-contract';

const SIDES = { buy: { label: '买入', bit: 1 }, sell: { label: '卖出', bit: 2 } } as const;

interface Props {
  side: OrderSide;
  contract: LadderContract;
  /** Of the price that the user has set; undefined when the order takes the market's. */
  hasSendablePrice: boolean | undefined;
  isRefused: boolean;
  onOrder: (side: OrderSide) => void;
}

/** Off as long as the order would find nobody on the other side. */
export function QuickOrderButton({ side, contract, hasSendablePrice, isRefused, onOrder }: Props) {
  const { instrumentId, legs, productClass } = contract;
  const market = useCombinationDisplayQuote(instrumentId, legs, productClass, instrumentId !== '');
  const { label, bit } = SIDES[side];
  const hasOpponent = (ladderOpponentAvailability(market, productClass) & bit) !== 0;
  return (
    // The desk may slide under a resting pointer, or turn to another contract, whose button is another one: a click
    // counts only for the one that was pointed at. The button itself may come on under a pointer, and is pressed then.
    <span key={instrumentId} data-moving-row className="grid">
      <Button
        size="sm"
        variant={side}
        disabled={isRefused || !instrumentId || !(hasSendablePrice ?? hasOpponent)}
        // Where nobody confirms it, one order would go out twice.
        onClick={(event) => isSecondHalf(event) || onOrder(side)}
        // A held Enter key is one order.
        onKeyDown={(event) => event.repeat && event.preventDefault()}
      >
        {label}
      </Button>
    </span>
  );
}
