/*
 * Draws the underlying's row over the chain table, with the bid on the left, the name in the
 * middle and the ask on the right. Displayed prices and the net position come through
 * useChainValue with a narrow selector each, while the click handlers take the quote from the
 * source's snapshot at the moment of the click. Clicks on a price toggle a leg and clicks on the
 * name select the instrument, both through callbacks of the parent.
 */
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { formatUnderlyingQuotePrice } from '@/shared-core/quotes/quote-data';
import { cn } from '@/ui/cn';
import type { UnderlyingLegClick } from '../legs/picked-legs';
import type { OptionChainModelSource } from '../model/chain-model';
import { formatNetPosition, type NetPositions } from '../model/chain-rows';
import { OPTION_CHAIN_ROW_HEIGHT } from './geometry';
import { UnderlyingQuoteButton } from './UnderlyingQuoteButton';
import { useChainValue } from './use-chain-value';

export interface UnderlyingRowProps {
  source: OptionChainModelSource;
  productAlias: string;
  activeExpiration: string;
  showUnderlyingExpiration: boolean;
  underlyingPricePrecision: number;
  underlyingMinimumPriceMove: number;
  netPositionsByInstrumentId: NetPositions;
  selectedUnderlyingSide?: 'bid' | 'ask';
  onToggleUnderlyingLeg: (click: UnderlyingLegClick) => void;
  /**
   * Optional: without it the name is still a button, but a click on it selects nothing.
   */
  onSelectUnderlyingInstrument?: (quote: UnderlyingLegClick['quote']) => void;
}

/**
 * The underlying among the strikes, at its price; its two prices can be picked like those of the options. In a narrow
 * table its name gives way to them: half a price would read as another.
 */
export function LiveUnderlyingRow({ rowIndex, ...props }: UnderlyingRowProps & { rowIndex: number }) {
  const { source, onSelectUnderlyingInstrument: onSelect, activeExpiration } = props;
  // Needs both the flag and an expiration; otherwise the name stands without a month.
  const month = props.showUnderlyingExpiration && activeExpiration ? formatYYMM(activeExpiration) : '';
  // Undefined when the map has no entry for the contract, which hides the badge. A net position of
  // 0 is a value like others and is shown in the muted colour.
  const net = useChainValue(source, (model) =>
    props.netPositionsByInstrumentId.get(model?.underlyingQuote?.contract_code ?? ''),
  );
  return (
    <div
      className="absolute inset-x-0 z-10 grid h-8 grid-cols-[minmax(max-content,1fr)_minmax(0,auto)_minmax(max-content,1fr)] items-center gap-[min(1.5rem,5%)] border-b border-line bg-card"
      style={{ top: rowIndex * OPTION_CHAIN_ROW_HEIGHT }}
    >
      <span
        aria-hidden="true"
        className="absolute inset-x-0 top-1/2 h-px bg-linear-to-r from-transparent via-primary-ink/60 to-transparent"
      />
      <span className="relative flex justify-end">
        <LiveUnderlyingButton type="bid" {...props} />
      </span>
      <button
        type="button"
        onClick={(event) => {
          const quote = source.getSnapshot()?.underlyingQuote;
          // Leaves the event alone when there is nobody to tell or nothing to select, so that
          // ancestors can still handle the click. It is stopped only once the selection is really
          // made.
          if (!onSelect || !quote) return;
          event.preventDefault();
          event.stopPropagation();
          onSelect(quote);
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
      <span className="relative flex justify-start">
        <LiveUnderlyingButton type="ask" {...props} />
      </span>
    </div>
  );
}

export type UnderlyingButtonProps = Pick<
  UnderlyingRowProps,
  | 'source'
  | 'underlyingPricePrecision'
  | 'underlyingMinimumPriceMove'
  | 'selectedUnderlyingSide'
  | 'onToggleUnderlyingLeg'
>;

export function LiveUnderlyingButton({
  type,
  source,
  ...props
}: UnderlyingButtonProps & { type: 'bid' | 'ask' }) {
  const { underlyingPricePrecision, underlyingMinimumPriceMove, selectedUnderlyingSide } = props;
  // A missing quote counts as a price of 0, which goes to the formatter like any other number.
  const price = useChainValue(source, (model) => model?.underlyingQuote?.[type] ?? 0);
  return (
    <UnderlyingQuoteButton
      type={type}
      valueText={formatUnderlyingQuotePrice(price, underlyingPricePrecision, underlyingMinimumPriceMove)}
      isSelected={selectedUnderlyingSide === type}
      underlying={source.getSnapshot()?.underlyingQuote}
      showTooltip
      onClick={() => {
        // Read anew, since the quote may have changed after the last render. Without one the click
        // toggles nothing.
        const quote = source.getSnapshot()?.underlyingQuote;
        if (quote) props.onToggleUnderlyingLeg({ columnKey: type, quote });
      }}
    />
  );
}
