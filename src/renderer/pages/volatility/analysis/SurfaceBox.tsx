/*
 * Shows the volatility surface in a box that fills the space left to it, with a loading text until
 * the view's code has arrived. The view is positioned absolutely, so its size cannot stretch the
 * box.
 */
import { lazy, Suspense } from 'react';
import { Loading } from '@/components/query-state/Loading';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { VolatilityChart } from '../../../shared/market-parts/smile/smile-charts';

/**
 * Made once at module level; a lazy component created during render would be a new type each time
 * and lose its state.
 */
const VolatilitySurfaceView = lazy(() => import('../surface/VolatilitySurfaceView'));

/** All months at once, in three dimensions. */
export const SurfaceBox = ({
  profile,
  charts,
}: {
  profile: ProductProfile;
  charts: readonly VolatilityChart[];
}) => (
  <div className="relative flex-1 overflow-hidden rounded-md border">
    <div className="absolute inset-0">
      <Suspense fallback={<Loading text="正在加载 3D 波动率曲面..." />}>
        <VolatilitySurfaceView
          simpleCharts={charts}
          currentProductUnd={profile.productUnd}
          strikeDecimals={profile.underlyingPricePrecision}
        />
      </Suspense>
    </div>
  </div>
);
