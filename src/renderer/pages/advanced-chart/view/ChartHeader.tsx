/*
 * Draws the toolbar above the chart, from product search and live price to periods, indicators,
 * layouts and the picture button. Settings come in as a prop, and edits from the chart type
 * choice, the indicator chooser and the look menu go out through one function that merges a patch
 * into the owner's chart memory. The price part subscribes to the widget's stores by itself, apart
 * from the toolbar around it. Search and period changes are handed to the parent through
 * callbacks. Saving a picture and toggling full screen act on the chart and the document directly
 * and keep no state here.
 */
import { useQuery } from '@tanstack/react-query';
import { CameraIcon, ExpandIcon, SearchIcon } from 'lucide-react';
import { useSyncExternalStore } from 'react';
import { tradingViewQueries } from '@/http/charts/trading-view-queries';
import { CHART_FREQ_LABELS, CHART_FREQS, type ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { formatTime } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { getCssVarColor } from '@/ui/colors';
import { getChartResolution } from '../../../shared/candles/settings/chart-periods';
import { IndicatorChooser } from '../../../shared/candles/toolbar/IndicatorChooser';
import { useKlineChartPriceValue } from '../../../shared/candles/values/kline-price';
import { ProductExpirationPrice } from '../../../shared/candles/view/ProductExpirationPrice';
import { LiveQuote } from '../../../shared/trading/quotes/LiveQuote';
import { type ChartSettings, changeChartMemory, readChartMemory } from '../chart/chart-settings';
import type { ChartWidget } from '../chart/chart-widget';
import { useChartLayout } from '../chart/use-chart-layout';
import type { ZentDatafeed } from '../feed/datafeed';
import type { TradingViewStorageAdapter } from '../storage/storage-adapter';
import { Choice } from './Choice';
import { LayoutMenu } from './LayoutMenu';
import { CHART_MODES, LookMenu } from './LookMenu';
import { usePreClose } from './use-pre-close';

interface Props {
  ownerId: string;
  widget: ChartWidget;
  datafeed: ZentDatafeed;
  /**
   * May be empty; the price then stands without a live quote around it.
   */
  instrumentId: string;
  adapter: TradingViewStorageAdapter;
  symbol: string;
  freq: ChartFreq;
  settings: ChartSettings;
  /**
   * Whether the grid is to be shown as checked. It comes apart from settings, though the look menu
   * writes its change to settings.showGrid.
   */
  hasGrid: boolean;
  onSearch: () => void;
  onFreqChange: (freq: ChartFreq) => void;
  /** Shows contract and period of a layout. */
  onOpen: (symbol: string | null, resolution: string) => void;
}

/** What the chart shows and how, and the ways to keep it. */
export function ChartHeader(props: Props) {
  const { ownerId, widget, datafeed, adapter, symbol, freq, settings } = props;
  // Merges into what the memory holds at the moment of the call, not into the rendered settings,
  // so a patch doesn't write back stale values of fields it leaves out. The merge is shallow: a
  // nested object such as indicatorParams is replaced whole, which is why the caller below spreads
  // the old one first.
  const change = (patch: Partial<ChartSettings>) =>
    changeChartMemory(ownerId, { settings: { ...readChartMemory(ownerId).settings, ...patch } });
  // The hook speaks of resolutions and the header of frequencies, so freq is converted on the way
  // in. Its result goes to the layout menu, which does the opening, saving and removing through
  // it.
  const layouts = useChartLayout({
    ...{ ownerId, adapter, datafeed, symbol, onOpen: props.onOpen },
    resolution: getChartResolution(freq),
  });
  // The order of indicators is the order of enabling: with A and B on, turning A off leaves B, and
  // turning it on again gives B, A.
  const { indicators, indicatorParams, showAtmv, mode } = settings;
  // Undefined until the query has data; the search button shows the symbol meanwhile, and also
  // when the description is empty.
  const name = useQuery(tradingViewQueries.symbol(symbol)).data?.description;
  // The outer div is the container that the width classes measure, so parts hide by the header's
  // width and not the window's. Below 24rem the chart type choice goes, but the look menu still
  // offers the modes; below 30rem the picture and full screen buttons go.
  return (
    <div className="@container shrink-0 border-b">
      <div
        role="toolbar"
        aria-label="图表工具"
        className="flex h-8 items-center gap-1 overflow-hidden px-1.5"
      >
        <Button variant="ghost" size="mini" title={`${symbol}，点击搜索品种`} onClick={props.onSearch}>
          <SearchIcon className="text-muted-foreground" />
          <span className="text-xs font-semibold">{name || symbol}</span>
        </Button>
        <Price symbol={symbol} widget={widget} instrumentId={props.instrumentId} />
        <Periods freq={freq} onChange={props.onFreqChange} />
        <div className="ml-auto flex items-center gap-1">
          <div className="hidden @min-[24rem]:block">
            <Choice
              label="图表类型"
              items={CHART_MODES}
              value={mode}
              onChange={(value) => change({ mode: value })}
            />
          </div>
          <IndicatorChooser
            indicators={indicators}
            indicatorParams={indicatorParams}
            showAtmv={showAtmv}
            onIndicatorChange={(id, enabled) =>
              change({ indicators: enabled ? [...indicators, id] : indicators.filter((one) => one !== id) })
            }
            onShowAtmvChange={(on) => change({ showAtmv: on })}
            onParamsChange={(id, values) => change({ indicatorParams: { ...indicatorParams, [id]: values } })}
          />
          <LookMenu settings={settings} hasGrid={props.hasGrid} onChange={change} />
          <LayoutMenu ownerId={ownerId} adapter={adapter} layouts={layouts} />
          <Button
            variant="ghost"
            size="icon-mini"
            className="hidden @min-[30rem]:inline-flex"
            aria-label="保存图片"
            title="保存图片"
            onClick={() => savePicture(widget, `${symbol} ${CHART_FREQ_LABELS[freq]}`)}
          >
            <CameraIcon />
          </Button>
          <Button
            variant="ghost"
            size="icon-mini"
            className="hidden @min-[30rem]:inline-flex"
            aria-label="窗口全屏"
            title="窗口全屏"
            onClick={toggleFullScreen}
          >
            <ExpandIcon />
          </Button>
        </div>
      </div>
    </div>
  );
}

interface PriceProps {
  symbol: string;
  widget: ChartWidget;
  instrumentId: string;
}

/**
 * A component of its own, so that a change in these subscriptions renders the price again without
 * rendering the toolbar.
 */
function Price({ symbol, widget, instrumentId }: PriceProps) {
  const { series, snapshots } = widget;
  // Both functions are passed without their object, so they must work without this. React also
  // needs getSnapshot to return the same reference while nothing has changed, or it would render
  // without end.
  const shown = useSyncExternalStore(series.subscribe, series.getSnapshot);
  const price = useKlineChartPriceValue('last', shown, snapshots);
  const preClose = usePreClose(widget);
  // Built once for both returns below, so the price looks the same with and without a live quote.
  const figures = (
    <ProductExpirationPrice
      price={price}
      preClose={preClose}
      priceIndicatorId={`advanced-chart:${symbol}`}
      decimals={shown.pricePrecision}
    />
  );
  const look = 'flex items-center gap-1.5 text-2xs';
  if (!instrumentId) return <span className={look}>{figures}</span>;
  return (
    <LiveQuote instrumentId={instrumentId} className={look}>
      {figures}
    </LiveQuote>
  );
}

/**
 * Both forms are always rendered and the container's width shows one of them: a row of buttons
 * from 44rem on, a dropdown below that. A new period has to fit both, and both report through the
 * same onChange.
 */
const Periods = ({ freq, onChange }: { freq: ChartFreq; onChange: (freq: ChartFreq) => void }) => (
  <>
    <fieldset aria-label="周期" className="hidden items-center @min-[44rem]:flex">
      {CHART_FREQS.map((item) => (
        <Button
          key={item}
          variant="ghost"
          size="mini"
          aria-pressed={item === freq}
          className={cn('text-muted-foreground', item === freq && 'bg-secondary text-foreground')}
          onClick={() => onChange(item)}
        >
          {CHART_FREQ_LABELS[item]}
        </Button>
      ))}
    </fieldset>
    <div className="@min-[44rem]:hidden">
      <Choice
        label="周期"
        items={CHART_FREQS.map((value) => ({ value, label: CHART_FREQ_LABELS[value] }))}
        value={freq}
        onChange={onChange}
      />
    </div>
  </>
);

/**
 * Downloads through a link that is never put into the page; clicking it from code is enough. The
 * background colour is read from the card variable at the time of the click, so the picture
 * follows the current theme. The time is written as HHmm because a colon isn't allowed in Windows
 * file names.
 */
function savePicture({ chart }: ChartWidget, name: string): void {
  const link = document.createElement('a');
  link.href = chart.getConvertPictureUrl(true, 'png', getCssVarColor('--card'));
  link.download = `${name} ${formatTime(Date.now(), 'YYYY-MM-DD HHmm')}.png`;
  link.click();
}

/**
 * Puts the whole document on full screen, not just the chart. The state is asked of the document
 * on each click, so it stays right when the user has left full screen by the Escape key. Browsers
 * grant the request only on a user's action, so this has to run from an event such as a click.
 */
function toggleFullScreen(): void {
  if (document.fullscreenElement) void document.exitFullscreen();
  else void document.documentElement.requestFullscreen();
}
