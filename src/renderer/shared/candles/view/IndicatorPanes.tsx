import { createPortal } from 'react-dom';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { ShownIndicatorPane } from '../chart/use-indicator-panes';
import { IndicatorToolbar } from '../toolbar/IndicatorToolbar';
import type { HoveredSource } from '../values/kline-price';

interface Props {
  chart: ChartImp;
  panes: readonly ShownIndicatorPane[];
  hovered: HoveredSource;
  onParamsChange: (id: string, values: number[]) => void;
  onRemove: (id: string) => void;
}

/** What lies over the panes below the candles, and the names of those that have no room. */
export function IndicatorPanes({ chart, panes, hovered, onParamsChange, onRemove }: Props) {
  const gone = panes.filter(({ state }) => state === 'gone').map(({ id }) => id);
  return (
    <>
      {panes.map(({ id, indicator, element, state }) =>
        createPortal(
          <IndicatorToolbar
            chart={chart}
            hovered={hovered}
            id={id}
            indicator={indicator}
            isFolded={state !== 'open'}
            onParamsChange={onParamsChange}
            onRemove={onRemove}
          />,
          element,
          indicator.id,
        ),
      )}
      {gone.length > 0 && (
        <p
          title={`${gone.join('、')} 高度不足，已折叠`}
          className="absolute right-1 bottom-0.5 z-10 max-w-15 truncate bg-card text-2xs text-muted-foreground"
        >
          已折叠 {gone.join(' ')}
        </p>
      )}
    </>
  );
}
