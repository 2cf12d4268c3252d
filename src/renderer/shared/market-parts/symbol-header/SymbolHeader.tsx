import { memo, type ReactNode } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { DesktopSymbolSelector } from '../../search/selector/DesktopSymbolSelector';
import { useSymbolFilterData } from '../../watchlist/use-symbol-filter-data';
import { ExpirationSelector } from './ExpirationSelector';
import type { ExpirationSelectorOption } from './expiration-selector-options';
import { PriceDisplay } from './PriceDisplay';

interface Props {
  price: number | null;
  /** In percent. */
  percentageChange: number | null;
  activeProfile: ProductProfile | null | undefined;
  currentExpiration: string;
  expirationOptions: readonly ExpirationSelectorOption[];
  updateActiveProductExp: (productUnd: string, expiration: string) => void;
  updateActiveExpiration: (expiration: string) => void;
  onRefresh?: () => void;
  /** Stands behind the product. */
  trailingContent?: ReactNode;
}

/** The top of a product's page: what the underlying costs, and the way to other products and months. */
export const SymbolHeader = memo(function SymbolHeader(props: Props) {
  const { activeProfile, currentExpiration } = props;
  const data = useSymbolFilterData();
  return (
    <header className="flex min-w-0 items-center gap-4">
      <PriceDisplay
        price={props.price}
        percentageChange={props.percentageChange}
        precision={activeProfile?.underlyingPricePrecision}
      />
      <div className="flex min-w-0 flex-1 flex-col gap-1">
        <DesktopSymbolSelector
          data={data}
          activeProfile={activeProfile}
          currentExpiration={currentExpiration}
          onSelect={({ productUnd, expiration }) => props.updateActiveProductExp(productUnd, expiration)}
          trailingContent={props.trailingContent}
        />
        <ExpirationSelector
          value={currentExpiration}
          options={props.expirationOptions}
          onValueChange={props.updateActiveExpiration}
          onRefresh={props.onRefresh}
        />
      </div>
    </header>
  );
});
