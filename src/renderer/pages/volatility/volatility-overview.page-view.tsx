import { useDeferredValue, useMemo } from 'react';
import { useWatchedProducts } from '../../shared/market-parts/filters/use-watched-products';
import { OverviewFrame } from '../../shared/market-parts/overview/OverviewFrame';
import { OverviewToolbar } from '../../shared/market-parts/overview/OverviewToolbar';
import { useOverviewRefresh } from '../../shared/market-parts/overview/use-overview-refresh';
import { useProductProfiles } from '../../shared/products/product-runtime';
import { useVolatilityOverviewSettings } from './overview/settings';
import { selectShownProducts } from './overview/shown-products';
import { useProductSmiles } from './overview/use-product-smiles';
import { VolatilityProductCard, type VolatilityProductCardLinks } from './overview/VolatilityProductCard';

interface Props extends VolatilityProductCardLinks {
  showRefreshControl?: boolean;
}

export default function VolatilityOverviewTarvikPage() {
  return <VolatilityOverviewPage showRefreshControl={false} />;
}

/** The smiles of all products. */
export function VolatilityOverviewPage({ showRefreshControl = true, ...links }: Props) {
  const settings = useVolatilityOverviewSettings();
  const { main, picks, pickMonth, refresh } = useProductSmiles();
  const { refreshControl, ...state } = useOverviewRefresh({
    interval: 30,
    showRefreshControl,
    refresh,
    query: main,
  });
  const profiles = useProductProfiles();
  const decimals = useMemo(
    () => new Map(profiles.map((profile) => [profile.productOpt, profile.underlyingPricePrecision])),
    [profiles],
  );
  const watched = useWatchedProducts();

  // Sixty cards are built between two keystrokes, not before the next one.
  const filters = useDeferredValue(settings);
  const products = useDeferredValue(main.data);
  const shown = useMemo(
    () => products && selectShownProducts(products, profiles, filters, watched),
    [products, profiles, filters, watched],
  );

  return (
    <OverviewFrame
      {...state}
      mostColumns={4}
      loadingText="加载波动率总览"
      failureText="波动率总览加载失败"
      activeTab={filters.activeTab}
      toolbar={
        <OverviewToolbar
          settings={settings}
          isAboutOptions
          refreshControl={showRefreshControl && refreshControl}
        />
      }
      total={Object.keys(products ?? {}).length}
      cards={shown?.map(([product, entry]) => (
        <VolatilityProductCard
          key={product}
          {...links}
          product={product}
          entry={entry}
          priceDecimals={decimals.get(product)}
          picked={picks.smiles[product]}
          awaited={picks.awaited[product]}
          onPick={pickMonth}
        />
      ))}
    />
  );
}
