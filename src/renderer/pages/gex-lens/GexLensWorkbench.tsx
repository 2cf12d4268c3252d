import { useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import { GexLiveWorkbench } from './GexLiveWorkbench';
import { GexHistoryPanel } from './history/GexHistoryPanel';
import type { GexSymbol } from './structure/gex-symbol';

type View = 'main' | 'history';
const VIEWS = [
  { key: 'main', label: '主图' },
  { key: 'history', label: '历史结构' },
] as const;

interface Props {
  symbol: GexSymbol;
  refetchOptionMetrics: () => Promise<unknown>;
}

/** The running day, and the days before it. Each keeps what it shows while the other is on the screen. */
export function GexLensWorkbench({ symbol, refetchOptionMetrics }: Props) {
  const [view, setView] = useState<View>('main');
  const [isHistoryOpened, setIsHistoryOpened] = useState(false);
  const show = (next: View) => {
    setView(next);
    if (next === 'history') setIsHistoryOpened(true);
  };
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      {/* biome-ignore lint/a11y/useSemanticElements: no form */}
      <div role="group" aria-label="GEX视图" className="flex shrink-0 border-b px-3 py-1">
        <PillTabs items={VIEWS} activeKey={view} onChange={show} />
      </div>
      <div className="min-h-0 flex-1" hidden={view !== 'main'}>
        <GexLiveWorkbench
          symbol={symbol}
          active={view === 'main'}
          refetchOptionMetrics={refetchOptionMetrics}
        />
      </div>
      {isHistoryOpened && (
        <div className="min-h-0 flex-1 overflow-y-auto" hidden={view !== 'history'}>
          <GexHistoryPanel key={symbol.key} symbol={symbol} active={view === 'history'} />
        </div>
      )}
    </div>
  );
}
