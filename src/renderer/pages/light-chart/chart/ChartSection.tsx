import { useRef, useState } from 'react';
import { ChartCrosshairReadout } from '../../../shared/market-parts/chart-controls/ChartCrosshairReadout';
import { ChartControls } from '../controls/ChartControls';
import { useJustBeforeOpen } from '../data/use-just-before-open';
import { type LightChartSymbol, useChart, useChartMode } from '../page-contract';
import { chartSelectors } from '../store/chart-store';
import { BeforeOpenNotice } from './BeforeOpenNotice';
import { LightChart } from './LightChart';

/** Draws itself anew with every bar that the crosshair comes to. */
function Readout({ precision }: { precision: number }) {
  return <ChartCrosshairReadout data={useChart(chartSelectors.ohlcData)} priceDecimals={precision} />;
}

/** The month's chart with all that sets it. */
export function ChartSection({ symbol }: { symbol: LightChartSymbol }) {
  const mode = useChartMode(symbol);
  const stageRef = useRef<HTMLDivElement>(null);
  const [isReady, setIsReady] = useState(false);
  const isBeforeOpen = useJustBeforeOpen(symbol) && mode === '1';
  return (
    <section aria-label="行情图表" className="flex h-full min-h-0 flex-col">
      <div className="flex min-h-9 shrink-0 flex-wrap items-center gap-2 px-3" data-ready={isReady}>
        <ChartControls symbol={symbol} />
      </div>
      <div className="h-5 shrink-0 px-3">
        <Readout precision={symbol.profile.underlyingPricePrecision} />
      </div>
      <div className="relative min-h-0 flex-1">
        {isBeforeOpen ? (
          <BeforeOpenNotice />
        ) : (
          <LightChart
            key={`${symbol.code}:${mode}`}
            symbol={symbol}
            mode={mode}
            stageRef={stageRef}
            onReadyChange={setIsReady}
          />
        )}
      </div>
    </section>
  );
}
