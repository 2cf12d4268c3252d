import { type MouseEvent, type ReactNode, useState } from 'react';
import { isTradableOptionQuotePrice } from '@/shared-core/quotes/quote-data';
import { cn } from '@/ui/cn';
import { isSecondHalf } from '@/ui/double-click';
import { boxIn, type Point, pointIn } from '@/ui/page-scale';
import { DEAD_FEED_LOOK } from '../../trading/quotes/LiveQuote';
import type { OptionChainUnderlyingQuote } from '../model/chain-model';
import { FloatingTooltip, TradeSideText } from './FloatingTooltip';

type Underlying = OptionChainUnderlyingQuote | null | undefined;

interface Props {
  type: 'bid' | 'ask';
  valueText: ReactNode;
  isSelected: boolean;
  underlying: Underlying;
  showTooltip?: boolean;
  /** No quotes come. */
  isDead?: boolean;
  onClick: (type: 'bid' | 'ask', underlying: OptionChainUnderlyingQuote, event: MouseEvent) => void;
}

const PICKED = {
  ask: 'border-up bg-picked-ask text-on-fill shadow-[0_0_0_1px_color-mix(in_srgb,var(--zent-red)_92%,transparent),0_0_14px_color-mix(in_srgb,var(--zent-red)_52%,transparent)]',
  bid: 'border-down bg-picked-bid text-on-fill shadow-[0_0_0_1px_color-mix(in_srgb,var(--zent-green)_92%,transparent),0_0_14px_color-mix(in_srgb,var(--zent-green)_52%,transparent)]',
} as const;
const PLAIN = {
  ask: 'border-border bg-popover text-up enabled:hover:border-up',
  bid: 'border-border bg-popover text-down enabled:hover:border-down',
} as const;

/** A price of the underlying: a click on the bid sells there, on the ask buys. */
export function UnderlyingQuoteButton(props: Props) {
  const { type, valueText, isSelected, underlying, showTooltip = false, onClick } = props;
  const [position, setPosition] = useState<Point | null>(null);
  const contract = underlying?.contract_code.trim();
  const follow = (event: MouseEvent<HTMLElement>) => {
    if (!showTooltip || !contract) return;
    const { top } = boxIn(document.body, event.currentTarget);
    setPosition({ x: pointIn(document.body, event).x, y: top });
  };
  return (
    <>
      <button
        type="button"
        aria-pressed={isSelected}
        disabled={!isTradableOptionQuotePrice(underlying?.[type])}
        onClick={(event) => {
          event.preventDefault();
          event.stopPropagation();
          if (underlying && !isSecondHalf(event)) onClick(type, underlying, event);
        }}
        onMouseEnter={follow}
        onMouseMove={follow}
        onMouseLeave={() => setPosition(null)}
        className={cn(
          'pointer-events-auto inline-flex h-6 items-center gap-1.5 rounded-md border px-2 text-xs whitespace-nowrap disabled:text-muted-foreground',
          (isSelected ? PICKED : PLAIN)[type],
          props.isDead && DEAD_FEED_LOOK,
        )}
      >
        <span
          className={cn('text-2xs @max-xs:sr-only', isSelected ? 'text-on-fill/80' : 'text-muted-foreground')}
        >
          {type === 'bid' ? '买价' : '卖价'}
        </span>
        <span className="font-mono font-semibold tabular-nums">{valueText}</span>
      </button>
      <FloatingTooltip position={contract ? position : null}>
        <TradeSideText side={type} contract={contract ?? ''} />
      </FloatingTooltip>
    </>
  );
}

/** The same in a slot as high as a row, beside the middle of the table. */
export function UnderlyingButton({
  isUnderlyingLegSelected,
  onUnderlyingCellClick,
  ...button
}: Omit<Props, 'isSelected' | 'onClick'> & {
  isUnderlyingLegSelected: (side: 'sell' | 'buy') => boolean;
  onUnderlyingCellClick: Props['onClick'];
}) {
  const { type } = button;
  return (
    <div
      className={cn(
        'pointer-events-none flex h-8 items-center',
        type === 'bid' ? 'justify-end pr-2' : 'justify-start pl-2',
      )}
    >
      <UnderlyingQuoteButton
        {...button}
        isSelected={isUnderlyingLegSelected(type === 'bid' ? 'sell' : 'buy')}
        onClick={onUnderlyingCellClick}
      />
    </div>
  );
}
