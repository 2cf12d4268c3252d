import { type MouseEvent, useLayoutEffect, useRef } from 'react';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { Button } from '@/ui/Button';
import { isSecondHalf } from '@/ui/double-click';
import { REACTION_MS } from '../../ground/window/stray-input';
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
  /** When the contract has changed under the pointer. */
  const turned = useRef({ to: instrumentId, at: Number.NEGATIVE_INFINITY });
  useLayoutEffect(() => {
    if (turned.current.to !== instrumentId) turned.current = { to: instrumentId, at: performance.now() };
  }, [instrumentId]);
  const isMeantForLast = ({ detail }: MouseEvent) =>
    detail > 0 && performance.now() - turned.current.at < REACTION_MS;
  return (
    // The desk may slide under a resting pointer: a click counts only for the button that was pointed at. The button
    // itself may come on under a pointer, and is pressed then.
    <span
      data-moving-row
      className="grid"
      onPointerEnter={() => {
        turned.current.at = Number.NEGATIVE_INFINITY;
      }}
    >
      <Button
        size="sm"
        variant={side}
        disabled={isRefused || !instrumentId || !(hasSendablePrice ?? hasOpponent)}
        // Where nobody confirms it, one order would go out twice.
        onClick={(event) => isSecondHalf(event) || isMeantForLast(event) || onOrder(side)}
        // A held Enter key is one order.
        onKeyDown={(event) => event.repeat && event.preventDefault()}
      >
        {label}
      </Button>
    </span>
  );
}
