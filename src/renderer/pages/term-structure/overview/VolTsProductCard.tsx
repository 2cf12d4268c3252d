import { memo, useMemo } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { formatNumber } from '@/shared-core/format/numbers';
import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import { cn } from '@/ui/cn';
import { ProductCard } from '../../../shared/market-parts/overview/ProductCard';
import { TermStructureTable } from '../../../shared/market-parts/term-structure/TermStructureTable';
import { buildVolatilityTermData } from '../../../shared/market-parts/term-structure/term-data';
import { buildTermTables } from '../../../shared/market-parts/term-structure/term-tables';
import type { VolTsProductData } from './all-products';
import { MiniChart } from './MiniChart';
import { buildAtmvChartOption, buildRhoChartOption } from './mini-chart';

export type TermMetric = 'atmv' | 'rho';

interface Props {
  productUnd: string;
  productAlias: string;
  productData: VolTsProductData;
  expirations: readonly AvailableExpiration[] | undefined;
  mode: TermMetric;
  analysisHref?: string;
}

const NO_FUTURES = { value_tday: {}, value_yday: {} };

/** A product's volatilities at the money, or its skews, from month to month. */
export const VolTsProductCard = memo(function VolTsProductCard(props: Props) {
  const { productUnd, productAlias, productData, expirations, mode } = props;
  const { exps, exp, ctn } = productData;
  const { atmv, rho, tables } = useMemo(() => {
    const terms = [
      buildVolatilityTermData(exps, 'atmvol', expirations),
      buildVolatilityTermData(exps, 'rho', expirations),
    ] as const;
    return { atmv: terms[0], rho: terms[1], tables: buildTermTables(NO_FUTURES, ...terms) };
  }, [exps, expirations]);
  const option = useMemo(
    () => (mode === 'atmv' ? buildAtmvChartOption(atmv) : buildRhoChartOption(rho)),
    [mode, atmv, rho],
  );
  return (
    <ProductCard
      name={productAlias}
      productUnd={productUnd}
      href={props.analysisHref}
      isOverseas={Number(productData.is_overseas) === 1}
      figures={
        <span className="flex shrink-0 items-center gap-1.5 text-2xs tabular-nums">
          {exp && <span className="text-muted-foreground">主 {exp.slice(-4)}</span>}
          {ctn !== null && <DayChange ratio={ctn} />}
        </span>
      }
    >
      <TermStructureTable tableData={mode === 'atmv' ? tables.atmv : tables.skew} variant="compact" />
      {option.series.some(({ type, data }) => type === 'line' && data.length > 0) ? (
        <MiniChart key={mode} option={option} />
      ) : (
        <EmptyDataState variant="inline" className="h-30" title="暂无数据" />
      )}
    </ProductCard>
  );
});

function DayChange({ ratio }: { ratio: number }) {
  const tone =
    ratio > 0
      ? 'bg-up-soft text-up'
      : ratio < 0
        ? 'bg-down-soft text-down'
        : 'bg-muted text-muted-foreground';
  return (
    <span className={cn('rounded-sm px-1', tone)}>
      {ratio > 0 && '+'}
      {formatNumber(ratio * 100, 2, 2)}%
    </span>
  );
}
