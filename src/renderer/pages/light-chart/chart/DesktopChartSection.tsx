import { type ReactNode, useRef, useState } from 'react';
import { ChartControls, Divider } from '../controls/ChartControls';
import { usePreMarketStatus } from '../data/use-pre-market-status';
import { type ChartStageView, type LightChartSymbol, useChartMode } from '../page-contract';
import { ChartStage } from './ChartStage';
import { HoveredBar } from './HoveredBar';
import { PreMarketWarning } from './PreMarketWarning';

interface Props {
  symbol: LightChartSymbol;
  /** What else can be done with the chart; stands after its controls. */
  renderActions?: (stage: ChartStageView) => ReactNode;
}

/** The month's chart with all that sets it. */
export function DesktopChartSection({ symbol, renderActions }: Props) {
  const mode = useChartMode(symbol);
  const stageRef = useRef<HTMLDivElement>(null);
  const [isReady, setIsReady] = useState(false);
  const isBeforeOpen = usePreMarketStatus(symbol) && mode === '1';
  return (
    <section aria-label="行情图表" className="flex h-full min-h-0 flex-col">
      <div className="flex min-h-9 shrink-0 flex-wrap items-center gap-2 px-3">
        <ChartControls symbol={symbol} />
        {renderActions && (
          <>
            <Divider />
            {renderActions({ stageRef, isReady })}
          </>
        )}
      </div>
      <HoveredBar symbol={symbol} />
      <div className="relative min-h-0 flex-1">
        {isBeforeOpen ? (
          <PreMarketWarning />
        ) : (
          <ChartStage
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
