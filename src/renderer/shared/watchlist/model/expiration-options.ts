import type { WatchlistItemUpdates } from '@/http/watchlist/watchlist-queries';
import { calculateRemainingDays } from '@/shared-core/instruments/days-to-expiry';
import { getSymbolId } from '@/shared-core/instruments/product-month';
import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import type { WatchlistRow, WatchMode } from './watchlist-row';

type SwitchedRow = Pick<
  WatchlistRow,
  'symbol' | 'watchMode' | 'productUnd' | 'productAlias' | 'linkExpiration'
>;

/** A month that a row may turn to. */
export interface ExpirationOption {
  readonly exp: string;
  readonly selectionValue: string;
  readonly watchMode: WatchMode;
  readonly remainingDays: number;
  readonly isCurrent: boolean;
  /** It is in the list already. */
  readonly isDisabled: boolean;
}

export const toSelectionValue = (watchMode: WatchMode, exp: string): string => `${watchMode}:${exp}`;

export const remainingDaysOf = ({ expDate }: AvailableExpiration): number =>
  /^\d{8}$/.test(expDate) ? calculateRemainingDays(expDate) : 0;

const symbolOf = ({ productUnd }: Pick<SwitchedRow, 'productUnd'>, exp: string, watchMode: WatchMode) =>
  watchMode === 'front' ? productUnd : getSymbolId(productUnd, exp);

/** Every listed month; the front month twice, as itself and as whatever the front month will be. */
export function buildExpirationOptions(
  row: SwitchedRow,
  availableExpirations: readonly AvailableExpiration[],
  existingSymbols: ReadonlySet<string>,
  frontMonthExp: string | null,
): ExpirationOption[] {
  return availableExpirations.flatMap((expiration) => {
    const { exp } = expiration;
    const modes: WatchMode[] = exp === frontMonthExp ? ['front', 'fixed'] : ['fixed'];
    return modes.map((watchMode) => {
      const symbol = symbolOf(row, exp, watchMode);
      return {
        exp,
        selectionValue: toSelectionValue(watchMode, exp),
        watchMode,
        remainingDays: remainingDaysOf(expiration),
        isCurrent: row.watchMode === watchMode && row.linkExpiration === exp,
        isDisabled: symbol !== row.symbol && existingSymbols.has(symbol),
      };
    });
  });
}

/** What the service is to write when a row turns to another month. */
export const buildExpirationSwitchUpdates = (
  row: Pick<SwitchedRow, 'productUnd' | 'productAlias'>,
  exp: string,
  watchMode: WatchMode,
): Required<WatchlistItemUpdates> => ({
  symbol: symbolOf(row, exp, watchMode),
  name: `${row.productAlias}:${watchMode === 'front' ? '主力' : exp.slice(-4)}`,
});
