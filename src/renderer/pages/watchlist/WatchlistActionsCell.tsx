import { EllipsisIcon } from 'lucide-react';
import { memo } from 'react';
import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { Button } from '@/ui/Button';
import { TradeSideButtons } from '../../shared/order-tickets/panel/TradeSideButtons';
import { DEAD_FEED_LOOK } from '../../shared/trading/quotes/LiveQuote';
import { useAreQuotesInterrupted } from '../../shared/trading/quotes/quote-hooks';
import type { WatchlistRow, WatchMode } from '../../shared/watchlist/model/watchlist-row';
import { WatchlistItemMenu } from '../../shared/watchlist/WatchlistItemMenu';

/** What the menus of all rows have in common. */
export interface WatchlistMenu {
  readonly existingSymbols: ReadonlySet<string>;
  readonly getAvailableExpirations: (productUnd: string) => readonly AvailableExpiration[];
  readonly getFrontMonthExpiration: (productUnd: string) => string | null;
  readonly onExpirationChange: (row: WatchlistRow, exp: string, watchMode: WatchMode) => void;
  readonly onRemove: (row: WatchlistRow) => void;
}

type ActionsProps = {
  canTrade: boolean;
  menu: WatchlistMenu;
  row: WatchlistRow;
  onTrade: (symbol: string, side: OrderSide) => void;
};

type Stoppable = { preventDefault: () => void; stopPropagation: () => void };

/** Lies over the end of the row under the pointer. Nothing pressed here chooses or drags the row. */
export const WatchlistActionsCell = memo(function WatchlistActionsCell(props: ActionsProps) {
  const { canTrade, menu, row, onTrade } = props;
  const isDead = useAreQuotesInterrupted();
  const trade = (event: Stoppable, side: OrderSide, counts: boolean) => {
    event.preventDefault();
    event.stopPropagation();
    if (counts) onTrade(row.symbol, side);
  };
  return (
    <span className="flex items-center gap-0.5" onPointerDown={(event) => event.stopPropagation()}>
      {canTrade && (
        <TradeSideButtons
          className={isDead ? DEAD_FEED_LOOK : undefined}
          onSidePointerDown={(event, side) => trade(event, side, event.button === 0)}
          // The press has traded already; a click without one comes from the keyboard.
          onSideClick={(event, side) => trade(event, side, event.detail === 0)}
        />
      )}
      <WatchlistItemMenu
        variant="dropdown"
        trigger={
          <Button variant="ghost" size="icon-mini" title={`更多操作 ${row.productAlias}`}>
            <EllipsisIcon />
          </Button>
        }
        row={row}
        availableExpirations={menu.getAvailableExpirations(row.productUnd)}
        frontMonthExp={menu.getFrontMonthExpiration(row.productUnd)}
        existingSymbols={menu.existingSymbols}
        onExpirationChange={menu.onExpirationChange}
        onRemove={menu.onRemove}
      />
    </span>
  );
});
