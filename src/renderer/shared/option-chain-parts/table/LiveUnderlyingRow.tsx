import { formatUnderlyingQuotePrice } from '@/shared-core/quotes/quote-data';
import { useAreQuotesInterrupted } from '../../trading/quotes/quote-hooks';
import type { UnderlyingLegClick } from '../legs/picked-legs';
import type { OptionChainModelSource } from '../model/chain-model';
import type { NetPositions } from '../model/chain-rows';
import { useChainValue } from '../model/use-chain-value';
import { UnderlyingQuoteButton } from './UnderlyingQuoteButton';
import { type UnderlyingFacts, UnderlyingRow } from './UnderlyingRow';

export interface UnderlyingRowProps extends UnderlyingFacts {
  source: OptionChainModelSource;
  netPositionsByInstrumentId: NetPositions;
  selectedUnderlyingSide?: 'bid' | 'ask';
  onToggleUnderlyingLeg: (click: UnderlyingLegClick) => void;
  onSelectUnderlyingInstrument?: (quote: UnderlyingLegClick['quote']) => void;
}

/** The underlying among the strikes, at its price; its two prices can be picked like those of the options. */
export function LiveUnderlyingRow({ rowIndex, ...props }: UnderlyingRowProps & { rowIndex: number }) {
  const { source, onSelectUnderlyingInstrument: onSelect } = props;
  const net = useChainValue(source, (model) =>
    props.netPositionsByInstrumentId.get(model?.underlyingQuote?.contract_code ?? ''),
  );
  return (
    <UnderlyingRow
      {...props}
      rowIndex={rowIndex}
      net={net}
      underlying={source.getSnapshot()?.underlyingQuote}
      bidButton={<LiveUnderlyingButton type="bid" {...props} />}
      askButton={<LiveUnderlyingButton type="ask" {...props} />}
      onSelect={() => {
        const quote = source.getSnapshot()?.underlyingQuote;
        if (quote) onSelect?.(quote);
      }}
    />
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
  const price = useChainValue(source, (model) => model?.underlyingQuote?.[type] ?? 0);
  const isDead = useAreQuotesInterrupted();
  return (
    <UnderlyingQuoteButton
      type={type}
      isDead={isDead}
      valueText={formatUnderlyingQuotePrice(price, underlyingPricePrecision, underlyingMinimumPriceMove)}
      isSelected={selectedUnderlyingSide === type}
      underlying={source.getSnapshot()?.underlyingQuote}
      showTooltip
      onClick={() => {
        const quote = source.getSnapshot()?.underlyingQuote;
        if (quote) props.onToggleUnderlyingLeg({ columnKey: type, quote });
      }}
    />
  );
}
