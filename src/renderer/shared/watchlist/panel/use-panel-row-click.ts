/*
 * Decides what a click on a panel row leads to. A row without data ends in an error toast;
 * otherwise the resolved symbol goes to the first handler available, with openPage as the last
 * resort.
 */
import { toast } from '@/components/toast/toast';
import { parseProductExpirationSymbol } from '@/shared-core/instruments/product-month';
import { useNavigation, usePathname } from '../../../ground/navigation/navigation';
import { buildWatchlistSelectionPath } from '../../../ground/navigation/watchlist-paths';
import { getWatchlistPageSelect } from '../page-select';
import type { PanelRow } from './panel-rows';

/** A click goes to the page that asked for it, else to the caller, else to the product's page. */
export function usePanelRowClick(onSelectSymbol: ((resolvedSymbol: string) => void) | undefined) {
  const { push } = useNavigation();
  const pathname = usePathname();
  const openPage = (resolvedSymbol: string) => {
    const { productUnd, expiration } = parseProductExpirationSymbol(resolvedSymbol);
    // The path depends on the current page; when none comes back, the click does nothing.
    const path = buildWatchlistSelectionPath(pathname, productUnd, expiration);
    if (path) push(path);
  };
  return ({ isExpired, watchMode, resolvedSymbol }: PanelRow) => {
    if (isExpired) {
      const description = watchMode === 'front' ? '当前主力月份暂不可用' : '请右键移除或切换到期月';
      toast.error('合约不可用', { description, position: 'bottom-left' });
      return;
    }
    // Asked at the time of the click, so a page that registered after this row was rendered is
    // still found.
    const select = getWatchlistPageSelect() ?? onSelectSymbol ?? openPage;
    select(resolvedSymbol);
  };
}
