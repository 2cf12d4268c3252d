import type { ProductProfile } from '@/shared-core/products/product-profile';
import { MarketFilterTabs } from '../../shared/market-parts/filters/MarketFilterTabs';
import { useProductMarketFilterTabs } from '../../shared/market-parts/filters/use-product-market-filter-tabs';
import type { OverviewSettings } from '../../shared/market-parts/overview/overview-settings';
import type { SeasonalChartConfig } from '../../shared/market-parts/warehouse-receipt/seasonal-chart';
import type { YearSettings } from './settings';
import { YearPicker } from './YearPicker';

/** Financial futures are delivered in cash. */
const WAREHOUSE_EXCLUDED_SECTORS: readonly string[] = ['EQ'];
const WAREHOUSE_EXCLUDED_EXCHANGES: readonly string[] = ['CFFEX', 'SHSE', 'SZSE'];

interface Props {
  /** Whose receipts there are: only their sectors and exchanges can be chosen. */
  products: readonly Pick<ProductProfile, 'sector' | 'exchange'>[];
  settings: OverviewSettings & YearSettings;
  years: readonly number[];
  chartConfig: SeasonalChartConfig;
}

export function WarehouseReceiptPageToolbar({ products, settings, years, chartConfig }: Props) {
  const tabs = useProductMarketFilterTabs(settings);
  return (
    <div className="sticky top-0 z-20 border-b bg-background px-3 py-2">
      <MarketFilterTabs
        {...tabs}
        sectorOptionFilter={({ value }) =>
          value === '' ||
          (!WAREHOUSE_EXCLUDED_SECTORS.includes(value) && products.some(({ sector }) => sector === value))
        }
        exchangeOptionFilter={({ value }) =>
          value === '' ||
          (!WAREHOUSE_EXCLUDED_EXCHANGES.includes(value) &&
            products.some(({ exchange }) => exchange === value))
        }
        rightSlot={
          <YearPicker
            years={years}
            selectedYears={settings.selectedYears}
            chartConfig={chartConfig}
            onChange={settings.setSelectedYears}
          />
        }
      />
    </div>
  );
}
