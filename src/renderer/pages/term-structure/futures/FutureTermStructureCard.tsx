import { memo } from 'react';
import { ProductCard } from '../../../shared/market-parts/overview/ProductCard';
import { VolatilityChartCanvas } from '../../../shared/market-parts/smile-card/VolatilityChartCanvas';
import { TermStructureTable } from '../../../shared/market-parts/term-structure/TermStructureTable';
import type { FutureProduct } from './future-products';

/** A product's prices from month to month, with the open interest of each. */
export const FutureTermStructureCard = memo(function FutureTermStructureCard({
  product: { metadata, termTables, termCharts, priceDecimals },
}: {
  product: FutureProduct;
}) {
  const { product_und, product_alias } = metadata;
  return (
    <ProductCard
      name={product_alias || product_und}
      productUnd={product_und}
      isOverseas={Number(metadata.is_overseas) === 1}
    >
      <TermStructureTable tableData={termTables.future} decimals={priceDecimals} />
      <div className="h-47.5">
        <VolatilityChartCanvas
          options={termCharts.future}
          optionContext={{ product: product_und, expiry: '' }}
          drawWithin={320}
        />
      </div>
    </ProductCard>
  );
});
