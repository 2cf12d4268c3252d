import { useElementSize } from '@/components/use-element-size';
import { ChartCrosshairReadout } from '../../../shared/market-parts/chart-controls/ChartCrosshairReadout';
import { type LightChartSymbol, useChart } from '../page-contract';
import { chartSelectors } from '../store/chart-store';

/** All figures of a bar have room from here on; else the main ones are shown, each of them whole. */
const ROOM_FOR_ALL = 800;

/** What is known of the bar under the crosshair. Draws itself anew with every one that the crosshair comes to. */
export function HoveredBar({ symbol: { profile } }: { symbol: LightChartSymbol }) {
  const [row, size] = useElementSize<HTMLDivElement>();
  const bar = useChart(chartSelectors.ohlcData);
  return (
    <div ref={row} className="h-5 shrink-0 px-3">
      <ChartCrosshairReadout
        data={bar && profile.isETF ? { ...bar, openInterest: undefined } : bar}
        density={(size?.width ?? 0) < ROOM_FOR_ALL ? 'compact' : 'full'}
        priceDecimals={profile.underlyingPricePrecision}
      />
    </div>
  );
}
