/*
 * Offers two ways to narrow the list, of which one at a time can be used: the tabs, backed by the
 * shared settings, and a select for single products, whose choice the parent holds. Picked
 * products switch the tabs off, and the watchlist tab switches the select off. The children follow
 * in the same row.
 */
import { type ReactNode, useMemo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { cn } from '@/ui/cn';
import { MarketFilterTabs } from '../../../shared/market-parts/filters/MarketFilterTabs';
import { useProductMarketFilterTabs } from '../../../shared/market-parts/filters/use-product-market-filter-tabs';
import { MultiSelect } from '../../../shared/market-parts/multi-select/MultiSelect';
import { buildProductOptions, type SectorMap } from '../filters/product-scope';
import { useOptionFlowSettings } from '../filters/settings';
import { SearchInputTrigger } from './SearchInputTrigger';

interface Props {
  profiles: readonly ProductProfile[];
  sectors: SectorMap;
  pickedUnds: readonly string[];
  onPick: (productUnds: readonly string[]) => void;
  children: ReactNode;
}

/**
 * Goes together with `inert`: the class alone would hold back the pointer but not the keyboard.
 */
const SWITCHED_OFF = 'pointer-events-none opacity-50';

/** Narrows the list to some products: by sector, exchange or watchlist, or one by one. */
export function FlowFilterBar({ profiles, sectors, pickedUnds, onPick, children }: Props) {
  const settings = useOptionFlowSettings();
  const tabs = useProductMarketFilterTabs(settings);
  const options = useMemo(() => buildProductOptions(profiles), [profiles]);
  // Only exchanges that occur in the catalogue are offered in the tabs, besides the option with
  // the empty value.
  const exchanges = useMemo(() => new Set(profiles.map(({ exchange }) => exchange)), [profiles]);
  const watchlistOnly = settings.activeTab === 'watchlist';
  // The watchlist tab takes precedence. With 2 products picked and that tab active, this is false
  // and the tabs stay usable; otherwise both controls would be inert and neither could release the
  // other.
  const hasPicked = !watchlistOnly && pickedUnds.length > 0;

  return (
    <div className="flex shrink-0 flex-wrap items-center gap-x-3 gap-y-2">
      <div
        inert={hasPicked}
        aria-disabled={hasPicked}
        className={cn('min-w-0 flex-1 basis-96', hasPicked && SWITCHED_OFF)}
      >
        <MarketFilterTabs
          {...tabs}
          sectorOptionFilter={({ value }) => value === '' || sectors.has(value)}
          exchangeOptionFilter={({ value }) => value === '' || exchanges.has(value)}
        />
      </div>
      <div inert={watchlistOnly} className={cn(watchlistOnly && SWITCHED_OFF)}>
        <MultiSelect
          options={options}
          value={pickedUnds}
          onValueChange={onPick}
          ariaLabel="按品种筛选"
          customTrigger={(selectValue) => (
            <SearchInputTrigger
              selectValue={selectValue}
              onClear={() => onPick([])}
              placeholder="按品种筛选"
            />
          )}
        />
      </div>
      {children}
    </div>
  );
}
