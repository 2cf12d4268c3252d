import { useCallback, useMemo, useRef } from 'react';
import type { OptionChainColumn } from '@/shared-core/quotes/option-chain-columns';
import { isTradableOptionQuotePrice } from '@/shared-core/quotes/quote-data';
import { useAreQuotesInterrupted } from '../../trading/quotes/quote-hooks';
import { resolveCallAndPutColumns } from '../columns/option-chain-columns';
import type { OptionChainStaticRow } from '../model/chain-model';
import { findOptionChainUnderlyingInsertIndex, type NetPositions } from '../model/chain-rows';
import { useChainValue } from '../model/use-chain-value';
import { CanvasOptionChainBody, type ChainBodyActions } from './CanvasOptionChainBody';
import { type ChainRow, type ChainTable, indexOfStrike } from './chain-table';
import { OPTION_CHAIN_ROW_HEIGHT } from './geometry';
import { LiveUnderlyingRow, type UnderlyingRowProps } from './LiveUnderlyingRow';
import type { SortDirection } from './OptionChainHeader';
import { useCentredRow } from './use-centred-row';
import type { TableScrollController } from './use-option-chain-table-scroll';

const EMPTY_NET_POSITIONS: NetPositions = new Map();

type TableFacts = Omit<
  ChainTable,
  'rows' | 'callColumns' | 'putColumns' | 'netPositionsByInstrumentId' | 'isInterrupted'
>;

interface Props
  extends TableFacts,
    Omit<UnderlyingRowProps, keyof TableFacts | 'netPositionsByInstrumentId'>,
    Omit<ChainBodyActions, 'onToggle'> {
  staticRows: readonly OptionChainStaticRow[];
  callColumns: readonly OptionChainColumn[];
  sortDirection: SortDirection;
  scrollController: TableScrollController;
  netPositionsByInstrumentId?: NetPositions;
  showUnderlyingRow?: boolean;
  onToggleOptionLeg: ChainBodyActions['onToggle'];
  /** Marked, and brought to the middle. */
  focusedStrike?: number;
  /** Another number brings the same strike to the middle again. */
  focusToken?: number;
}

/** The strikes of a month with their calls and puts, and the underlying among them. */
export function OptionChainTable({
  showUnderlyingRow = true,
  netPositionsByInstrumentId = EMPTY_NET_POSITIONS,
  ...props
}: Props) {
  const { staticRows, source, sortDirection, scrollController, activeExpiration, productUnd } = props;
  const isDescending = sortDirection === 'desc';
  const sorted = useMemo(
    () => [...staticRows].sort((a, b) => (isDescending ? b.strike - a.strike : a.strike - b.strike)),
    [staticRows, isDescending],
  );
  const strikes = useMemo(() => sorted.map(({ strike }) => strike), [sorted]);
  const underlyingIndex = useChainValue(source, (model) => {
    const price = model?.underlyingQuote?.value;
    const hasRow = showUnderlyingRow && strikes.length > 0 && isTradableOptionQuotePrice(price);
    return hasRow ? findOptionChainUnderlyingInsertIndex(strikes, price, isDescending) : -1;
  });
  const rows = useMemo(() => {
    const shown = sorted.map((row): ChainRow => ({ kind: 'option', row }));
    return underlyingIndex < 0 ? shown : shown.toSpliced(underlyingIndex, 0, { kind: 'underlying' });
  }, [sorted, underlyingIndex]);
  const columns = useMemo(() => resolveCallAndPutColumns(props.callColumns), [props.callColumns]);

  const isInterrupted = useAreQuotesInterrupted();
  const table: ChainTable = {
    rows,
    ...columns,
    source,
    productUnd,
    activeExpiration,
    netPositionsByInstrumentId,
    isInterrupted,
    selectedLegKeySet: props.selectedLegKeySet,
    optionPricePrecision: props.optionPricePrecision,
    optionMinimumPriceMove: props.optionMinimumPriceMove,
    underlyingPricePrecision: props.underlyingPricePrecision,
    underlyingMinimumPriceMove: props.underlyingMinimumPriceMove,
  };

  const { focusedStrike, focusToken } = props;
  const focusedIndex = indexOfStrike(rows, focusedStrike);
  const element = useRef<HTMLDivElement>(null);
  useCentredRow(
    element,
    focusedStrike === undefined ? underlyingIndex : focusedIndex,
    [productUnd, activeExpiration, sortDirection, focusedStrike ?? 'underlying', focusToken].join('|'),
    scrollController,
  );
  const { bodyRef } = scrollController;
  const attach = useCallback(
    (body: HTMLDivElement) => {
      element.current = body;
      return bodyRef(body);
    },
    [bodyRef],
  );

  const bandStyle = { top: focusedIndex * OPTION_CHAIN_ROW_HEIGHT };
  return (
    <div
      ref={attach}
      className="@container relative overflow-clip"
      style={{ height: rows.length * OPTION_CHAIN_ROW_HEIGHT }}
    >
      <CanvasOptionChainBody
        ref={scrollController.canvasRef}
        table={table}
        onToggle={props.onToggleOptionLeg}
        onSelectOptionInstrument={props.onSelectOptionInstrument}
        onFocusStrike={props.onFocusStrike}
        onOpenTimeSeries={props.onOpenTimeSeries}
        onRevealRow={scrollController.revealRow}
      />
      {focusedIndex >= 0 && (
        <div
          aria-hidden="true"
          className="pointer-events-none absolute inset-x-0 h-8 border-y-2 border-primary bg-primary/5"
          style={bandStyle}
        />
      )}
      {underlyingIndex >= 0 && (
        <LiveUnderlyingRow
          {...props}
          netPositionsByInstrumentId={netPositionsByInstrumentId}
          rowIndex={underlyingIndex}
        />
      )}
    </div>
  );
}
