import { lazy, Suspense } from 'react';
import { WidgetNotice } from '../../../ground/desk/catalogue/WidgetNotice';
import { WidgetSkeleton } from '../../../ground/desk/catalogue/WidgetSkeleton';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { VolatilityShell } from './VolatilityShell';

const VolatilitySurfaceView = lazy(() => import('../surface/VolatilitySurfaceView'));

export function Volatility3DWidget(props: WidgetBodyProps) {
  const skeleton = <WidgetSkeleton type="volatility3d" />;
  return (
    <VolatilityShell {...props} loadingFallback={skeleton}>
      {({ simpleCharts, productUnd, strikeDecimals }) =>
        simpleCharts.length === 0 ? (
          <WidgetNotice>暂无可展示的波动率曲面</WidgetNotice>
        ) : (
          <Suspense fallback={skeleton}>
            <VolatilitySurfaceView
              currentProductUnd={productUnd}
              simpleCharts={simpleCharts}
              strikeDecimals={strikeDecimals}
            />
          </Suspense>
        )
      }
    </VolatilityShell>
  );
}
