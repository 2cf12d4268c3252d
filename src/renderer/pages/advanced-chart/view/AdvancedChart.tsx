import { type KeyboardEvent, useEffect, useRef, useState, useSyncExternalStore } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import type { ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { SHANGHAI_TIME_ZONE } from '@/shared-core/clock';
import { pointIn } from '@/ui/page-scale';
import { isTextEntryTarget } from '@/ui/text-entry';
import { useThemeName } from '@/ui/theme-name';
import { syncPreClose } from '../../../shared/candles/chart/pre-close-indicator';
import { useCandleLook } from '../../../shared/candles/chart/use-candle-look';
import { useChartRoom } from '../../../shared/candles/chart/use-chart-room';
import { IndicatorPanes } from '../../../shared/candles/view/IndicatorPanes';
import { KlineChartLegend } from '../../../shared/candles/view/KlineChartLegend';
import { type ChartSettings, changeChartMemory, lookOf, useChartMemory } from '../chart/chart-settings';
import type { ChartWidget } from '../chart/chart-widget';
import { syncDateFormat, syncPriceScale } from '../chart/scales';
import { storeLook } from '../chart/stored-looks';
import type { ZentDatafeed } from '../feed/datafeed';
import type { TradingViewStorageAdapter } from '../storage/storage-adapter';
import { ChartHeader } from './ChartHeader';
import { ChartMenu, type ChartMenuPlace } from './ChartMenu';
import { ChartFailure, ChartState } from './ChartState';
import { DrawingTools } from './DrawingTools';
import { PeriodDialog } from './PeriodDialog';
import { SymbolSearch } from './SymbolSearch';
import { TimeframeBar } from './TimeframeBar';
import { useChartWidget } from './use-chart-widget';
import { usePreClose } from './use-pre-close';

interface Props {
  /** The place of this chart, whose settings the window keeps. */
  ownerId: string;
  datafeed: ZentDatafeed;
  /** At the trading front, where the chart's quotes come from there. */
  instrumentId: string;
  adapter: TradingViewStorageAdapter;
  symbol: string;
  freq: ChartFreq;
  hasGrid?: boolean;
  /** The search offers only what the trading front knows. */
  ctpCatalogOnly?: boolean;
  onSymbolChange: (symbol: string) => void;
  onFreqChange: (freq: ChartFreq) => void;
  /** Without a symbol the present contract stays. */
  onOpenLayout: (symbol: string | null, resolution: string) => void;
}

type Typed = { readonly kind: 'symbol' | 'period'; readonly text: string } | null;

const isAutoScaled = (chart: ChartImp) =>
  chart.getYAxes({ paneId: PaneIdConstants.CANDLE }).every((axis) => axis.getAutoCalcTickFlag());

/** Undoes or does again; false for other keys. */
function takeStep(widget: ChartWidget | null, key: string, isShifted: boolean): boolean {
  if (!widget || (key !== 'z' && key !== 'y')) return false;
  if (key === 'y' || isShifted) widget.drawings.redo();
  else widget.drawings.undo();
  return true;
}

/** Gives up the drawing in progress, or takes away the selected one. */
function endDrawing(widget: ChartWidget | null, key: 'Escape' | 'Delete'): boolean {
  const store = widget?.chart.getChartStore();
  const isDrawing = store?.isOverlayDrawing() ?? false;
  if (isDrawing) widget?.drawings.cancel();
  else if (key === 'Delete') widget?.drawings.change(store?.getClickOverlayInfo().overlay?.id ?? '', null);
  return isDrawing || key === 'Delete';
}

/** A chart of any contract with all its tools. */
export function AdvancedChart(props: Props) {
  const { ownerId, datafeed, adapter, symbol, freq, onSymbolChange, onFreqChange } = props;
  const { settings } = useChartMemory(ownerId);
  useEffect(() => storeLook(ownerId, lookOf(settings)), [ownerId, settings]);
  const hasGrid = settings.showGrid ?? props.hasGrid ?? false;
  const [typed, setTyped] = useState<Typed>(null);
  const [menu, setMenu] = useState<ChartMenuPlace | null>(null);
  /** Told by the chart before the page hears of the right button. */
  const pointedDrawing = useRef<string | null>(null);
  const [resetYAxis, setResetYAxis] = useState(0);
  const search = () => setTyped({ kind: 'symbol', text: '' });
  const followPrices = () => setResetYAxis((token) => token + 1);
  const { containerRef, widget, error, createAnew } = useChartWidget({
    ...{ ownerId, datafeed, adapter, symbol, freq, onFreqChange },
    onDrawingMenu: (id) => {
      pointedDrawing.current = id;
    },
  });

  // Only where the user has clicked. Letters and digits never act with a key for orders.
  const onKeyDown = (event: KeyboardEvent) => {
    const { key, shiftKey, ctrlKey, altKey, metaKey, nativeEvent } = event;
    const isElsewhere = !event.currentTarget.contains(event.target as Node);
    if (isElsewhere || isTextEntryTarget(event.target) || nativeEvent.isComposing || altKey) return;
    const act = (): boolean => {
      if (ctrlKey || metaKey) return takeStep(widget, key.toLowerCase(), shiftKey);
      if (shiftKey) return false;
      if (key === 'Escape' || key === 'Delete') return endDrawing(widget, key);
      if (!/^[a-z\d]$/i.test(key)) return false;
      setTyped({ kind: /\d/.test(key) ? 'period' : 'symbol', text: key.toUpperCase() });
      return true;
    };
    if (act()) event.preventDefault();
  };

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keys that are typed over the chart open its dialogs
    <div
      tabIndex={-1}
      onKeyDown={onKeyDown}
      className="flex size-full flex-col bg-card text-xs outline-hidden [container-type:size]"
    >
      {widget && (
        <ChartHeader
          {...{ ownerId, widget, datafeed, adapter, symbol, freq, settings, onFreqChange }}
          instrumentId={props.instrumentId}
          hasGrid={hasGrid}
          onSearch={search}
          onOpen={props.onOpenLayout}
        />
      )}
      <div className="flex min-h-0 flex-1">
        {widget && <DrawingTools widget={widget} />}
        <div className="flex min-w-0 flex-1 flex-col">
          {widget && <Legend widget={widget} showAtmv={settings.showAtmv} />}
          {/* biome-ignore lint/a11y/noStaticElementInteractions: the same can be done by the buttons around the chart */}
          <div
            className="relative min-h-0 flex-1"
            onPointerLeave={() => widget?.hovered.publish(null)}
            onContextMenu={(event) => {
              const drawingId = pointedDrawing.current;
              pointedDrawing.current = null;
              setMenu({ ...pointIn(event.currentTarget, event), drawingId });
            }}
          >
            {/* On whole pixels of the screen a chart may reach beyond its place, which must not bring scroll bars. */}
            <div ref={containerRef} className="absolute inset-0 overflow-hidden" />
            {widget && <Panes {...{ ownerId, widget, settings, resetYAxis, hasGrid }} />}
            {widget && <ChartState widget={widget} />}
            {widget && menu && (
              <ChartMenu
                widget={widget}
                adapter={adapter}
                at={menu}
                onClose={() => setMenu(null)}
                onSearch={search}
                onAutoScale={followPrices}
              />
            )}
            {error !== null && <ChartFailure error={error} onRetry={createAnew} />}
          </div>
        </div>
      </div>
      {widget && <Foot {...{ ownerId, widget, datafeed }} onAutoScale={followPrices} />}
      {typed?.kind === 'symbol' && (
        <SymbolSearch
          initialText={typed.text}
          ctpCatalogOnly={props.ctpCatalogOnly ?? false}
          onClose={() => setTyped(null)}
          onPick={(next) => {
            setTyped(null);
            onSymbolChange(next);
          }}
        />
      )}
      {typed?.kind === 'period' && (
        <PeriodDialog
          initialText={typed.text}
          onClose={() => setTyped(null)}
          onPick={(next) => {
            setTyped(null);
            onFreqChange(next);
          }}
        />
      )}
    </div>
  );
}

function Legend({
  widget: { chart, series, snapshots, hovered },
  showAtmv,
}: {
  widget: ChartWidget;
  showAtmv: boolean;
}) {
  const shown = useSyncExternalStore(series.subscribe, series.getSnapshot);
  return (
    <KlineChartLegend
      hovered={hovered}
      series={shown}
      source={snapshots}
      showAtmv={showAtmv && shown.symbolId !== ''}
      closeBefore={({ timestamp }) => chart.getDataList().findLast((bar) => bar.timestamp < timestamp)?.close}
    />
  );
}

interface PanesProps {
  ownerId: string;
  widget: ChartWidget;
  settings: ChartSettings;
  resetYAxis: number;
  hasGrid: boolean;
}

/** Keeps the drawing of the bars in step with the settings. */
function Panes({ ownerId, widget, settings, resetYAxis, hasGrid }: PanesProps) {
  const { chart, series, hovered, drawings } = widget;
  const shown = useSyncExternalStore(series.subscribe, series.getSnapshot);
  const { symbolId, hideVolume, freq } = shown;
  const showAtmv = settings.showAtmv && symbolId !== '';
  const panes = useCandleLook(chart, { ...settings, showAtmv, resetYAxis, hasGrid }, hideVolume);
  const themeName = useThemeName();
  // biome-ignore lint/correctness/useExhaustiveDependencies: most drawings have the theme's colour
  useEffect(() => drawings.arrange(), [drawings, themeName]);
  const change = (patch: Partial<ChartSettings>) =>
    changeChartMemory(ownerId, { settings: { ...settings, ...patch } });
  // A trading day has one date wherever it is looked at.
  const timezone = freq === '1D' ? SHANGHAI_TIME_ZONE : settings.timezone;
  useEffect(() => chart.setTimezone(timezone), [chart, timezone]);
  const { priceScale, isPriceScaleInverted, dateFormat } = settings;
  useEffect(
    () => syncPriceScale(chart, { priceScale, isPriceScaleInverted }),
    [chart, priceScale, isPriceScaleInverted],
  );
  useEffect(() => syncDateFormat(chart, dateFormat), [chart, dateFormat]);
  const preClose = usePreClose(widget);
  const preCloseLine = settings.showPreClose ? preClose : undefined;
  useEffect(() => syncPreClose(chart, preCloseLine), [chart, preCloseLine]);
  return (
    <IndicatorPanes
      chart={chart}
      panes={panes}
      hovered={hovered}
      onParamsChange={(id, values) =>
        change({ indicatorParams: { ...settings.indicatorParams, [id]: values } })
      }
      onRemove={(id) => change({ indicators: settings.indicators.filter((one) => one !== id) })}
    />
  );
}

interface FootProps {
  ownerId: string;
  widget: ChartWidget;
  datafeed: ZentDatafeed;
  onAutoScale: () => void;
}

function Foot({ ownerId, widget, ...props }: FootProps) {
  const isFollowing = useChartRoom(widget.chart, isAutoScaled);
  const { settings } = useChartMemory(ownerId);
  const setTimezone = (timezone: string) =>
    changeChartMemory(ownerId, { settings: { ...settings, timezone } });
  return (
    <TimeframeBar
      {...props}
      widget={widget}
      isAutoScaled={isFollowing}
      timezone={settings.timezone}
      onTimezoneChange={setTimezone}
    />
  );
}
