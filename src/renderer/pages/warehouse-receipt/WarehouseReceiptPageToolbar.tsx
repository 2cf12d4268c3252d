import type { ReactNode } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { MarketFilterTabs } from '../../shared/market-parts/filters/MarketFilterTabs';
import { useProductMarketFilterTabs } from '../../shared/market-parts/filters/use-product-market-filter-tabs';
import type { OverviewSettings } from '../../shared/market-parts/overview/overview-settings';

/** Financial futures are delivered in cash. */
const WAREHOUSE_EXCLUDED_SECTORS: readonly string[] = ['EQ'];
const WAREHOUSE_EXCLUDED_EXCHANGES: readonly string[] = ['CFFEX', 'SHSE', 'SZSE'];

interface Props {
  /** Whose receipts there are: only their sectors and exchanges can be chosen. Undefined until they are known. */
  products: readonly Pick<ProductProfile, 'sector' | 'exchange'>[] | undefined;
  settings: OverviewSettings;
  /** Beside the filters. */
  children: ReactNode;
}

export function WarehouseReceiptPageToolbar({ products, settings, children }: Props) {
  const tabs = useProductMarketFilterTabs(settings);
  const hasSome = (key: 'sector' | 'exchange', value: string) =>
    products?.some((product) => product[key] === value) ?? true;
  return (
    <div className="sticky top-0 z-20 border-b bg-background px-3 py-2">
      <MarketFilterTabs
        {...tabs}
        sectorOptionFilter={({ value }) =>
          value === '' || (!WAREHOUSE_EXCLUDED_SECTORS.includes(value) && hasSome('sector', value))
        }
        exchangeOptionFilter={({ value }) =>
          value === '' || (!WAREHOUSE_EXCLUDED_EXCHANGES.includes(value) && hasSome('exchange', value))
        }
        rightSlot={children}
      />
    </div>
  );
}
