import type { ComponentProps, ReactNode } from 'react';
import type { FilterOption } from '@/shared-core/products/filter-options';
import { useProductProfiles } from '../../products/product-runtime';
import { MarketFilterTabs } from '../filters/MarketFilterTabs';
import { NightTradingFilter } from '../filters/NightTradingFilter';
import { useProductMarketFilterTabs } from '../filters/use-product-market-filter-tabs';
import { RefreshControl } from '../refresh/RefreshControl';
import type { OverviewSettings } from './overview-settings';

interface Props {
  settings: OverviewSettings;
  /** Switches of the page's own, beside that for night trading. */
  children?: ReactNode;
  /** In place of all switches: a row of its own. */
  secondRow?: ReactNode;
  exchangeOptionFilter?: (option: FilterOption) => boolean;
  /** Of a page about options: chips of sectors without any would lead to an empty page. */
  isAboutOptions?: boolean;
  refreshControl?: ComponentProps<typeof RefreshControl> | false;
}

/** Narrows the cards; stays in sight while they scroll. */
export function OverviewToolbar({
  settings,
  children,
  secondRow,
  exchangeOptionFilter,
  isAboutOptions = false,
  refreshControl,
}: Props) {
  const tabs = useProductMarketFilterTabs(settings);
  const profiles = useProductProfiles();
  const hasOptions = ({ value }: FilterOption) =>
    value === '' || profiles.length === 0 || profiles.some(({ sector }) => sector === value);
  return (
    <div className="sticky top-0 z-20 border-b bg-background px-3 py-2">
      <MarketFilterTabs
        {...tabs}
        exchangeOptionFilter={exchangeOptionFilter}
        sectorOptionFilter={isAboutOptions ? hasOptions : undefined}
        rightSlot={
          !secondRow && (
            <div className="flex items-center gap-3">
              {children}
              <NightTradingFilter
                showTooltip
                checked={settings.nightTradingOnly}
                onCheckedChange={settings.setNightTradingOnly}
              />
              {refreshControl && <RefreshControl embedded {...refreshControl} />}
            </div>
          )
        }
      />
      {secondRow}
    </div>
  );
}
