/*
 * Puts the volatility surface into the widget shell, which supplies the charts, or shows a message
 * when there are none.
 */
import { lazy, Suspense } from 'react';
import { WidgetSkeleton } from '../../workspace/catalogue/WidgetSkeleton';
import type { WidgetBodyProps } from '../../workspace/catalogue/widget-view';
import { VolatilityShell } from './VolatilityShell';
import { WidgetMessage } from './WidgetMessage';

/**
 * The view's code is loaded when it is first rendered, so a widget without charts does not fetch
 * it.
 */
const VolatilitySurfaceView = lazy(() => import('../surface/VolatilitySurfaceView'));

export function Volatility3DWidget(props: WidgetBodyProps) {
  // Serves both waits, for the data and for the code, so the picture does not change between them.
  const skeleton = <WidgetSkeleton type="volatility3d" />;
  return (
    <VolatilityShell {...props} loadingFallback={skeleton}>
      {({ simpleCharts, productUnd, strikeDecimals }) =>
        simpleCharts.length === 0 ? (
          <WidgetMessage>暂无可展示的波动率曲面</WidgetMessage>
        ) : (
          <Suspense fallback={skeleton}>
            <VolatilitySurfaceView currentProductUnd={productUnd} {...{ simpleCharts, strikeDecimals }} />
          </Suspense>
        )
      }
    </VolatilityShell>
  );
}
