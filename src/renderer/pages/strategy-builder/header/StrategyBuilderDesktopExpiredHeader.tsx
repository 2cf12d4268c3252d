import type { ProductProfile } from '@/shared-core/products/product-profile';
import { ExpirationSelector } from '../../../shared/market-parts/symbol-header/ExpirationSelector';
import { buildExpirationSelectorOptions } from '../../../shared/market-parts/symbol-header/expiration-selector-options';
import { useRefreshProductProfiles } from '../../../shared/products/product-runtime';
import { DesktopSymbolSelector } from '../../../shared/search/selector/DesktopSymbolSelector';
import { useSymbolFilterData } from '../../../shared/watchlist/use-symbol-filter-data';
import type { SelectionHandlers } from './StrategyBuilderDesktopHeader';

interface Props extends SelectionHandlers {
  activeProfile: ProductProfile;
  activeExpiration: string;
}

/** The way from an ended month to others. */
export function StrategyBuilderDesktopExpiredHeader({
  activeProfile,
  activeExpiration,
  ...selection
}: Props) {
  const data = useSymbolFilterData();
  const refreshProfiles = useRefreshProductProfiles();
  return (
    <header className="flex items-center gap-4 border-b px-3 py-2">
      <DesktopSymbolSelector
        data={data}
        activeProfile={activeProfile}
        currentExpiration={activeExpiration}
        onSelect={({ productUnd, expiration }) =>
          selection.updateActiveProductExp(productUnd, expiration ?? '')
        }
      />
      <ExpirationSelector
        value={activeExpiration}
        options={buildExpirationSelectorOptions({
          expirations: activeProfile.availableExpirations,
          frontMonthExp: activeProfile.frontMonthExp,
          remaining: 'short',
        })}
        onValueChange={selection.updateActiveExpiration}
        onRefresh={refreshProfiles}
      />
    </header>
  );
}
