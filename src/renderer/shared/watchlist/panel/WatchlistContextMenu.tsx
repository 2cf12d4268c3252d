/*
 * Wraps a row in a context menu that can change its month or remove it. The month submenu is left
 * out when the row may not change; otherwise Months splits the symbol into product and month and
 * offers the product's months as radio items. A pick goes back to the caller as a bare month, and
 * nothing is stored here.
 */
import { CalendarDaysIcon, Trash2Icon } from 'lucide-react';
import type { ReactNode } from 'react';
import { getSymbolId, parseProductExpirationSymbol } from '@/shared-core/instruments/product-month';
import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuRadioGroup,
  ContextMenuRadioItem,
  ContextMenuSeparator,
  ContextMenuSub,
  ContextMenuSubContent,
  ContextMenuSubTrigger,
  ContextMenuTrigger,
} from '@/ui/ContextMenu';
import { MonthLabel } from '../MonthLabel';
import { KEEP_EVENTS_INSIDE } from '../menu-parts';
import { remainingDaysOf } from '../model/expiration-options';

export type ContextMenuProps = {
  symbol: string;
  /** A row that follows the front month has no month of its own to change. */
  disableExpirationChange?: boolean;
  /**
   * Symbols as getSymbolId builds them, such as M:202611. Without this set no month counts as
   * listed.
   */
  existingSymbols?: ReadonlySet<string>;
  availableExpirations: readonly AvailableExpiration[];
  /**
   * Receives the month alone, such as 202611; the caller has to build the new symbol and name.
   */
  onExpirationChange: (newExpiration: string) => void;
  onRemove: () => void;
};

/**
 * One shared set for the default, so that a missing prop does not create a new one on each render.
 */
const NO_SYMBOLS: ReadonlySet<string> = new Set();

export function WatchlistContextMenu(props: ContextMenuProps & { trigger: ReactNode }) {
  const { trigger, disableExpirationChange = false, onRemove } = props;
  return (
    <ContextMenu modal={false}>
      <ContextMenuTrigger asChild>{trigger}</ContextMenuTrigger>
      <ContextMenuContent {...KEEP_EVENTS_INSIDE}>
        {!disableExpirationChange && (
          <>
            <ContextMenuSub>
              <ContextMenuSubTrigger>
                <CalendarDaysIcon />
                切换到期月
              </ContextMenuSubTrigger>
              <ContextMenuSubContent className="min-w-44">
                <Months {...props} />
              </ContextMenuSubContent>
            </ContextMenuSub>
            <ContextMenuSeparator />
          </>
        )}
        <ContextMenuItem variant="destructive" onSelect={onRemove}>
          <Trash2Icon />
          从列表中移除
        </ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  );
}

function Months(props: ContextMenuProps) {
  const { symbol, existingSymbols = NO_SYMBOLS, availableExpirations, onExpirationChange } = props;
  const { productUnd, expiration: current } = parseProductExpirationSymbol(symbol);
  // A radio group without items would open as a blank submenu, so a line of text takes its place.
  if (availableExpirations.length === 0) {
    return <p className="px-2 py-1 text-xs text-muted-foreground">暂无可用到期月</p>;
  }
  const isListed = (exp: string) => existingSymbols.has(getSymbolId(productUnd, exp));
  return (
    <ContextMenuRadioGroup
      value={current}
      onValueChange={(exp) => {
        // The row's own symbol is normally in the set as well, so picking the current month again
        // ends here without an update.
        if (!isListed(exp)) onExpirationChange(exp);
      }}
    >
      {availableExpirations.map((expiration) => {
        const { exp } = expiration;
        // The current month is exempt, or the row would block itself. For M:202609 with M:202611
        // also listed, 202611 is disabled and marked, while 202609 stays enabled and checked.
        const isTaken = exp !== current && isListed(exp);
        return (
          <ContextMenuRadioItem key={exp} value={exp} disabled={isTaken}>
            <MonthLabel exp={exp} days={remainingDaysOf(expiration)}>
              {isTaken && <span>(已存在)</span>}
            </MonthLabel>
          </ContextMenuRadioItem>
        );
      })}
    </ContextMenuRadioGroup>
  );
}
