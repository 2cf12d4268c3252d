import { memo } from 'react';
import type { PreviewPoint } from '@/shared-core/series/preview-series';
import { listPriceChange } from '../model/list-price';
import { PanelNameCell, PanelPriceCell, PreviewCell } from './panel-cells';
import type { PanelRow } from './panel-rows';
import { SortableWatchlistTableRow } from './SortableWatchlistTableRow';

/** What the rows do; one for all of them and for good, so that none is drawn for another's sake. */
export interface PanelRowActions {
  readonly select: (row: PanelRow) => void;
  readonly changeExpiration: (row: PanelRow, exp: string) => void;
  readonly remove: (row: PanelRow) => void;
}

type PanelTableRowProps = {
  row: PanelRow;
  close: number;
  preClose: number;
  prices: readonly PreviewPoint[] | undefined;
  volatilities: readonly PreviewPoint[] | undefined;
  isPreviewLoading: boolean;
  existingSymbols: ReadonlySet<string>;
  actions: PanelRowActions;
};

export const PanelTableRow = memo(function PanelTableRow(props: PanelTableRowProps) {
  const { row, close, preClose, existingSymbols, actions } = props;
  return (
    <SortableWatchlistTableRow
      symbol={row.item.symbol}
      disableExpirationChange={row.watchMode === 'front'}
      existingSymbols={existingSymbols}
      availableExpirations={row.availableExpirations}
      onClick={() => actions.select(row)}
      onExpirationChange={(exp) => actions.changeExpiration(row, exp)}
      onRemove={() => actions.remove(row)}
    >
      <td className="pr-2">
        <PanelNameCell row={row} />
      </td>
      <td className="text-center text-muted-foreground">
        <PreviewCell
          prices={props.prices}
          volatilities={props.volatilities}
          change={listPriceChange(preClose, close)}
          isLoading={props.isPreviewLoading && !row.isExpired}
        />
      </td>
      <td className="pr-3 text-right">
        <PanelPriceCell
          id={`${row.item.id}:${row.resolvedSymbol}`}
          close={close}
          preClose={preClose}
          decimals={row.priceDecimals}
        />
      </td>
    </SortableWatchlistTableRow>
  );
});
