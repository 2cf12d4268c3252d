import { memo } from 'react';
import { cn } from '@/ui/cn';
import { ProductCardName } from '../../market-parts/overview/ProductCardName';
import { VolatilityChartCanvas } from '../../market-parts/smile-card/VolatilityChartCanvas';
import { TermStructureTable } from '../../market-parts/term-structure/TermStructureTable';
import type { FutureProduct } from './future-products';

/** A product's prices from month to month, with the open interest of each. */
export const FutureTermStructureCard = memo(function FutureTermStructureCard({
  product: { metadata, termTables, termCharts, priceDecimals },
}: {
  product: FutureProduct;
}) {
  const { product_und, product_alias } = metadata;
  const isOverseas = Number(metadata.is_overseas) === 1;
  return (
    <article
      className={cn(
        'flex min-w-0 flex-col gap-1.5 rounded-lg border bg-card p-2.5',
        isOverseas && 'border-chart-5/50',
      )}
    >
      <ProductCardName name={product_alias || product_und} productUnd={product_und} isOverseas={isOverseas} />
      <TermStructureTable tableData={termTables.future} decimals={priceDecimals} />
      <div className="h-47.5">
        <VolatilityChartCanvas
          options={termCharts.future}
          optionContext={{ product: product_und, expiry: '' }}
          drawWithin={320}
        />
      </div>
    </article>
  );
});
