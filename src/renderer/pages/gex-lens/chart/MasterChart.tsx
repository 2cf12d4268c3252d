import { type ReactNode, useMemo, useRef } from 'react';
import type { FinancialCanvasChart } from '@/charts/canvas/financial/financial-canvas-chart';
import { useElementSize } from '@/components/use-element-size';
import type { GexEvent } from '@/http/gamma/gamma-contract';
import {
  CHART_WINDOW_LABELS,
  CHART_WINDOWS,
  type ChartFreq,
  type ChartWindow,
} from '@/shared-core/calendar/chart-timeframes';
import { nameWithMonth } from '@/shared-core/instruments/expiry';
import type { BarsFeed, BarsState } from '../../../shared/candles/loader/bars-feed';
import { ChartMoreDrawer } from '../../../shared/market-parts/chart-controls/ChartMoreDrawer';
import { OverlayMenu } from '../../../shared/market-parts/chart-controls/OverlayMenu';
import { useGexLensEventsPrefs, useMarketChartPrefs } from '../bars/chart-prefs';
import type { EventContext } from '../events/event-copy';
import type { OptionRight } from '../ladder/ladder-scene';
import type { GexSymbol } from '../structure/gex-symbol';
import type { GexChartOverlay } from '../structure/live-structure';
import { AdvancedChartWorkspace } from './AdvancedChartWorkspace';
import { contentOf } from './bars-content';
import { FreqSelect } from './FreqSelect';
import { MarketChartSurface } from './MarketChartSurface';
import { OverlaySwitches } from './OverlaySwitches';
import { PeriodChipGroup } from './PeriodChipGroup';
import { SeriesTypeMenu } from './SeriesTypeMenu';

interface Props {
  symbol: GexSymbol;
  feed: BarsFeed;
  state: BarsState;
  count: number;
  levels: GexChartOverlay;
  events: readonly GexEvent[];
  context: EventContext | null;
  locateTs: string | null;
  referencePrice: number | null;
  preClose: number | undefined;
  onWindowChange: (window: ChartWindow) => void;
  onFreqChange: (freq: ChartFreq) => void;
  /** The user has changed what the chart shows. */
  onPrefChange: () => void;
  onStrikeSelect: (strike: number, right: OptionRight) => void;
  refreshSlot: ReactNode;
  footerTrailing: ReactNode;
}

const NO_EVENTS: readonly GexEvent[] = [];
/** A card with less room has its tools in drawers. */
const NARROW = 560;

/** The card of the page's chart, with all that the user can set on it. */
export function MasterChart(props: Props) {
  const {
    symbol,
    state,
    events,
    onWindowChange,
    onFreqChange,
    onPrefChange,
    refreshSlot,
    footerTrailing,
    ...rest
  } = props;
  const prefs = useMarketChartPrefs();
  const { eventsVisible } = useGexLensEventsPrefs();
  const chart = useRef<FinancialCanvasChart>(null);
  const [card, size] = useElementSize<HTMLDivElement>();
  const isNarrow = size !== undefined && size.width < NARROW;
  const content = useMemo(() => contentOf(state.bars), [state.bars]);
  const title = nameWithMonth(symbol.profile.productAlias, symbol.expiry);
  const { window, freq, mode, favoriteFreqs, patch } = prefs;

  const seriesType = (
    <SeriesTypeMenu
      value={mode}
      onChange={(next) => {
        patch({ mode: next });
        onPrefChange();
      }}
    />
  );
  const switches = <OverlaySwitches content={content} onPrefChange={onPrefChange} />;
  const toolbar = (
    <>
      <FreqSelect
        window={window}
        freq={freq}
        onChange={onFreqChange}
        favorites={favoriteFreqs}
        onFavoriteToggle={(toggled) => {
          const isOn = favoriteFreqs.includes(toggled);
          patch({
            favoriteFreqs: isOn
              ? favoriteFreqs.filter((one) => one !== toggled)
              : [...favoriteFreqs, toggled],
          });
        }}
        compact={isNarrow}
      />
      <span className="h-4 w-px shrink-0 bg-border" />
      {isNarrow ? (
        <ChartMoreDrawer modeSlot={seriesType}>{switches}</ChartMoreDrawer>
      ) : (
        <>
          {seriesType}
          <OverlayMenu label="图表指标与叠加">{switches}</OverlayMenu>
        </>
      )}
      <span className="ml-auto">{refreshSlot}</span>
    </>
  );
  return (
    <div className="min-h-0 flex-1">
      <AdvancedChartWorkspace
        symbol={title}
        toolbar={toolbar}
        onReset={() => {
          chart.current?.setAutoScale(true);
          chart.current?.fitContent();
        }}
        footerLeading={
          <PeriodChipGroup
            value={window}
            options={CHART_WINDOWS}
            labels={CHART_WINDOW_LABELS}
            onChange={onWindowChange}
            ariaLabel="选择图表时间窗口"
          />
        }
        footerTrailing={footerTrailing}
      >
        {/* As wide as the card, on the whole screen too. */}
        <div ref={card} className="absolute inset-0">
          <MarketChartSurface
            key={symbol.key}
            {...rest}
            symbol={symbol}
            title={title}
            state={state}
            mode={mode}
            chartWindow={window}
            events={eventsVisible && window === '1D' ? events : NO_EVENTS}
            withIv={prefs.ivVisible && content.hasIv}
            withVolume={prefs.volumeVisible && content.hasVolume}
            enabledStudies={prefs.enabledStudies}
            chartRef={chart}
          />
        </div>
      </AdvancedChartWorkspace>
    </div>
  );
}
