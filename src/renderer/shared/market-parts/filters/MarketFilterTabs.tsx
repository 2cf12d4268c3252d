import { LandmarkIcon, LayoutGridIcon, ShapesIcon, StarIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import type { PillTabItem } from '@/components/navigation/PillTabs';
import type { FilterOption } from '@/shared-core/products/filter-options';
import { cn } from '@/ui/cn';
import { Skeleton } from '@/ui/Skeleton';
import { SectorIcon } from '../../../ground/icons/SectorIcon';
import { CategoryFilterTabs, type CategoryOption } from './CategoryFilterTabs';
import type { MarketFilterTab } from './market-filter';

export const MARKET_FILTER_TAB_ITEMS: readonly PillTabItem<MarketFilterTab>[] = [
  { key: 'sector', label: '板块', icon: <ShapesIcon size={16} /> },
  { key: 'exchange', label: '交易所', icon: <LandmarkIcon size={16} /> },
  { key: 'watchlist', label: '自选', icon: <StarIcon size={16} /> },
];

const PLACEHOLDERS = ['a', 'b', 'c', 'd', 'e', 'f'];

interface Props {
  activeTab: MarketFilterTab;
  selectedValue: string;
  loading: boolean;
  sectorOptions: readonly FilterOption[];
  exchangeOptions: readonly FilterOption[];
  watchlistOptions: readonly CategoryOption[];
  onTabChange: (tab: MarketFilterTab) => void;
  onOptionChange: (value: string) => void;
  tabItems?: readonly PillTabItem<MarketFilterTab>[];
  /** For pages that have no products of some sectors or exchanges. */
  sectorOptionFilter?: (option: FilterOption) => boolean;
  exchangeOptionFilter?: (option: FilterOption) => boolean;
  rightSlot?: ReactNode;
  className?: string;
}

const withIcon = ({ value, label }: FilterOption): CategoryOption => ({
  value,
  label: (
    <>
      {value === '' ? (
        <LayoutGridIcon className="size-3.5" />
      ) : (
        <SectorIcon sector={value} size={14} alt="板块" />
      )}
      {label}
    </>
  ),
});

/** Narrows a list of products by sector, exchange or the user's watchlist. */
export function MarketFilterTabs({
  loading,
  sectorOptions,
  exchangeOptions,
  watchlistOptions,
  tabItems = MARKET_FILTER_TAB_ITEMS,
  sectorOptionFilter = () => true,
  exchangeOptionFilter = () => true,
  ...tabs
}: Props) {
  if (loading) {
    return (
      <div className={cn('flex items-center gap-3', tabs.className)}>
        <Skeleton className="h-7 w-24 rounded-full" />
        <Skeleton className="h-7 w-24 rounded-full" />
        {PLACEHOLDERS.map((place) => (
          <Skeleton key={place} className="h-4 w-12" />
        ))}
        {tabs.rightSlot && <div className="ml-auto">{tabs.rightSlot}</div>}
      </div>
    );
  }
  const options = {
    sector: () => sectorOptions.filter(sectorOptionFilter).map(withIcon),
    exchange: () => exchangeOptions.filter(exchangeOptionFilter),
    watchlist: () => watchlistOptions,
  }[tabs.activeTab]();
  return <CategoryFilterTabs {...tabs} tabItems={tabItems} options={options} />;
}
