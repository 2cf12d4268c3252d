import type { ReactNode } from 'react';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { formatUnderlyingQuotePrice } from '@/shared-core/quotes/quote-data';
import { cn } from '@/ui/cn';
import type { OptionChainUnderlyingQuote } from '../model/chain-model';
import { formatNetPosition } from '../model/chain-rows';
import { OPTION_CHAIN_ROW_HEIGHT } from './geometry';
import { UnderlyingQuoteButton } from './UnderlyingQuoteButton';

export interface UnderlyingFacts {
  productAlias: string;
  activeExpiration: string;
  showUnderlyingExpiration: boolean;
  underlyingPricePrecision: number;
  underlyingMinimumPriceMove: number;
}

interface Props extends UnderlyingFacts {
  rowIndex: number;
  underlying: OptionChainUnderlyingQuote | undefined;
  net: number | undefined;
  onSelect?: () => void;
  /** In place of buttons with the prices of `underlying`. */
  bidButton?: ReactNode;
  askButton?: ReactNode;
  isUnderlyingLegSelected?: (side: 'sell' | 'buy') => boolean;
  onUnderlyingCellClick?: (type: 'bid' | 'ask', underlying: OptionChainUnderlyingQuote) => void;
}

/**
 * The underlying among the strikes, between its two prices. In a narrow table its name gives way to them: half a price
 * would read as another.
 */
export function UnderlyingRow({ rowIndex, underlying, net, onSelect, ...props }: Props) {
  const { activeExpiration, underlyingPricePrecision, underlyingMinimumPriceMove } = props;
  const month = props.showUnderlyingExpiration && activeExpiration ? formatYYMM(activeExpiration) : '';
  const buttonOf = (type: 'bid' | 'ask') => (
    <UnderlyingQuoteButton
      type={type}
      underlying={underlying}
      valueText={formatUnderlyingQuotePrice(
        underlying?.[type] ?? 0,
        underlyingPricePrecision,
        underlyingMinimumPriceMove,
      )}
      isSelected={props.isUnderlyingLegSelected?.(type === 'bid' ? 'sell' : 'buy') ?? false}
      showTooltip
      onClick={(side, quote) => props.onUnderlyingCellClick?.(side, quote)}
    />
  );
  return (
    <div
      data-moving-row
      className="absolute inset-x-0 z-10 grid h-8 grid-cols-[minmax(max-content,1fr)_minmax(0,auto)_minmax(max-content,1fr)] items-center gap-[min(1.5rem,5%)] border-b border-line bg-card"
      style={{ top: rowIndex * OPTION_CHAIN_ROW_HEIGHT }}
    >
      <span
        aria-hidden="true"
        className="absolute inset-x-0 top-1/2 h-px bg-linear-to-r from-transparent via-primary-ink/60 to-transparent"
      />
      <span className="relative flex justify-end">{props.bidButton ?? buttonOf('bid')}</span>
      <button
        type="button"
        onClick={(event) => {
          if (!onSelect) return;
          event.preventDefault();
          event.stopPropagation();
          onSelect();
        }}
        className="relative h-6 min-w-0 rounded-md border bg-popover px-2.5 text-xs font-medium whitespace-nowrap hover:bg-accent"
      >
        <span className="block truncate">
          {props.productAlias} {month}
        </span>
        {net !== undefined && (
          <span
            className={cn(
              'absolute -top-1.5 -right-2 rounded-full border bg-popover px-1 text-[0.5625rem] leading-3 tabular-nums',
              net > 0 ? 'text-up' : net < 0 ? 'text-down' : 'text-muted-foreground',
            )}
          >
            {formatNetPosition(net)}
          </span>
        )}
      </button>
      <span className="relative flex justify-start">{props.askButton ?? buttonOf('ask')}</span>
    </div>
  );
}
