import type { ProductProfile } from '@/shared-core/products/product-profile';
import { MarketRefreshControl } from '../../shared/market-parts/refresh/MarketRefreshControl';
import { SymbolHeader } from '../../shared/market-parts/symbol-header/SymbolHeader';
import { useDataviewHeaderQuote } from '../../shared/market-parts/symbol-header/use-dataview-header-quote';
import { useExpirationSelectorOptions } from '../../shared/market-parts/symbol-header/use-expiration-selector-options';
import { useRefreshProductProfiles } from '../../shared/products/product-runtime';
import { useOptimizerContext } from '../../shared/strategy-optimizer/state/OptimizerProvider';

interface Props {
  currentProfile: ProductProfile;
  /** YYYYMM */
  currentExpiration: string;
  updateActiveProductExp: (product: string, expiration: string) => void;
  updateActiveExpiration: (expiration: string) => void;
}

/** Product and month, and how current the proposals are. */
export function OptimizerDesktopSymbolHeader({ currentProfile, currentExpiration, ...selection }: Props) {
  const { underlyingInstrument, refreshPrices } = useOptimizerContext();
  const { last = null, prevClose } = underlyingInstrument?.quote ?? {};
  const { price, percentageChange } = useDataviewHeaderQuote(currentProfile, currentExpiration, {
    price: last,
    preClose: prevClose,
  });
  const refreshProfiles = useRefreshProductProfiles();
  const expirationOptions = useExpirationSelectorOptions(currentProfile);
  const refresh = async () => {
    await refreshProfiles();
    await refreshPrices();
  };
  return (
    <div className="flex flex-wrap items-end justify-between gap-x-4 gap-y-2 border-b bg-background px-3 py-2">
      <div className="min-w-0 flex-1 basis-120">
        <SymbolHeader
          {...selection}
          price={price}
          percentageChange={percentageChange}
          activeProfile={currentProfile}
          currentExpiration={currentExpiration}
          expirationOptions={expirationOptions}
          onRefresh={refreshProfiles}
        />
      </div>
      <MarketRefreshControl profile={currentProfile} cooldown={10} onRefresh={refresh} />
    </div>
  );
}
