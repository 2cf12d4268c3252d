import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { useElementSize } from '@/components/use-element-size';
import type { GexEvent } from '@/http/gamma/gamma-contract';
import { gexQueries } from '@/http/gamma/gamma-queries';
import { marketQueries } from '@/http/market/market-queries';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { gexSymbolContext, trackGexActivated } from '../../ground/session/page-events';
import { useTimeSeriesDialog } from '../../shared/market-parts/option-day/use-time-series-dialog';
import { MarketRefreshControl } from '../../shared/market-parts/refresh/MarketRefreshControl';
import { countBarsUntil } from './bars/chart-bar';
import { useMarketChartPrefs } from './bars/chart-prefs';
import { resolveTimeframe, windowDefaultFreq } from './bars/timeframes';
import { useChartBars } from './bars/use-chart-bars';
import { MasterChart } from './chart/MasterChart';
import { EvidenceDialog } from './events/EvidenceDialog';
import type { EventContext } from './events/event-copy';
import type { OptionRight } from './ladder/ladder-scene';
import { eventIdentityKey } from './records/gex-event';
import { frameTradingMin } from './records/replay-frame';
import { tradingMinOf } from './records/trading-minute';
import { ReplayControls } from './replay/ReplayControls';
import { ReplayEventActions } from './replay/ReplayEventActions';
import { buildAxisTicks, buildRailMarks, nearestRailMark, resolveRailDomain } from './replay/rail';
import { useGexReplayController } from './replay/use-replay-controller';
import { GexSummarySidebar } from './sidebar/GexSummarySidebar';
import type { GexSymbol } from './structure/gex-symbol';
import { selectChartOverlay } from './structure/live-structure';
import { useGexStructureSession } from './structure/use-structure-session';

interface Props {
  symbol: GexSymbol;
  /** Hidden, it keeps everything and asks for nothing. */
  active: boolean;
  refetchOptionMetrics: () => Promise<unknown>;
}

/** What the user has looked up, in one trading day of one month, as long as that day is shown. */
interface Located {
  day: string;
  ts: string | null;
  key: string | null;
  isListOpen: boolean;
}

const NO_EVENTS: readonly GexEvent[] = [];

/** The price with the month's walls and events, the day under it, and how the exposure stands beside it. */
export function GexLiveWorkbench({ symbol, active, refetchOptionMetrics }: Props) {
  const queries = useQueryClient();
  const { window, freq, patch } = useMarketChartPrefs();
  const { feed, state: barsState } = useChartBars({ symbol, window, freq, isActive: active });
  const { bars, tradingDay } = barsState;
  const session = useGexStructureSession(symbol, active, tradingDay);
  const { live, structure } = session;
  const isAwaiting = live?.awaiting_session ?? false;
  const date = live?.replay_date ?? '';
  const replay = useGexReplayController({ enabled: active && !isAwaiting, symbol, date });
  const { frames, goLive } = replay;
  // A session that only begins has no moment yet to which anything could lead back.
  const frame = isAwaiting ? null : replay.frame;
  useEffect(() => feed.setLive(active && frame === null), [feed, active, frame]);

  const day = [symbol.key, date, window === '1D'].join(':');
  const [located, setLocated] = useState<Located>({ day, ts: null, key: null, isListOpen: false });
  if (located.day !== day) setLocated({ day, ts: null, key: null, isListOpen: false });

  // Only there all bars are of one trading day, and of the one that the structure tells about.
  const isOneDay = window === '1D' && live !== null && !isAwaiting && tradingDay === date;
  useEffect(() => {
    if (window !== '1D') goLive();
  }, [window, goLive]);

  const cutMinute = frame && isOneDay ? frameTradingMin(frame.ts) : null;
  const count = useMemo(
    () => (cutMinute === null ? Number.POSITIVE_INFINITY : countBarsUntil(bars, cutMinute)),
    [bars, cutMinute],
  );
  const levels = useMemo(() => selectChartOverlay(structure, frame), [structure, frame]);
  const chartEvents = useMemo(() => {
    if (!isOneDay) return NO_EVENTS;
    return cutMinute === null
      ? structure.events
      : structure.events.filter(({ ts }) => frameTradingMin(ts) <= cutMinute);
  }, [isOneDay, structure.events, cutMinute]);

  const spot = live?.spot ?? null;
  /** Of all bars, and of those that are shown. */
  const context = useMemo(
    (): EventContext | null => (isOneDay ? { spot, sessionBars: bars } : null),
    [isOneDay, spot, bars],
  );
  const chartContext = useMemo(
    (): EventContext | null => (isOneDay ? { spot, sessionBars: bars.slice(0, count) } : null),
    [isOneDay, spot, bars, count],
  );

  const [firstBar, lastBar] = [bars[0], bars.at(-1)];
  const span = useMemo(
    () =>
      isOneDay && firstBar && lastBar
        ? { lo: tradingMinOf(firstBar.time), hi: tradingMinOf(lastBar.time) }
        : null,
    [isOneDay, firstBar, lastBar],
  );
  const domain = useMemo(() => resolveRailDomain(frames, span), [frames, span]);
  const [column, size] = useElementSize<HTMLDivElement>();
  const width = size?.width || undefined;
  const marks = useMemo(
    () => buildRailMarks(structure.events, frames, domain, context, width),
    [structure.events, frames, domain, context, width],
  );
  const ticks = useMemo(() => buildAxisTicks(frames, domain, width), [frames, domain, width]);
  const playhead = frame ? frameTradingMin(frame.ts) : (domain?.hi ?? null);
  const activeMark = marks.find(({ key }) => key === located.key) ?? nearestRailMark(marks, playhead);

  const { data: lastDailyBar } = useQuery(
    marketQueries.lastBar(`${symbol.profile.productUnd}${symbol.expiry}`),
  );
  const preClose = lastDailyBar?.pre_close;

  const tell = (via: string) => trackGexActivated(via, gexSymbolContext(symbol.key));
  const locate = (ts: string, key: string) => {
    if (isAwaiting) return;
    setLocated({ ...located, ts, key });
    replay.seekToTs(ts);
    tell('event_located');
  };
  const returnToLive = () => {
    setLocated({ ...located, ts: null, key: null });
    goLive();
    tell('go_live');
  };
  const openEvents = () => {
    setLocated({ ...located, isListOpen: true });
    tell('events_opened');
  };

  const { open: openOption, dialog } = useTimeSeriesDialog();
  const selectStrike = useCallback(
    (strike: number, right: OptionRight) => {
      openOption({
        product: symbol.profile.productUnd,
        exp: symbol.expiry,
        right,
        strike: String(strike),
      });
    },
    [openOption, symbol],
  );

  const refresh = async () => {
    if (!active) return;
    const { queryKey } = gexQueries.latestStrikeExpiry(symbol.productOpt);
    const results = await Promise.allSettled([
      session.reload(),
      queries.refetchQueries({ queryKey }, { cancelRefetch: false, throwOnError: true }),
      replay.reload(),
      refetchOptionMetrics(),
    ]);
    const failed = results.find((result) => result.status === 'rejected');
    if (failed) throw failed.reason;
  };

  return (
    <div className="flex h-full min-h-0">
      <div ref={column} className="flex min-w-0 flex-1 flex-col">
        <MasterChart
          symbol={symbol}
          feed={feed}
          state={barsState}
          count={count}
          levels={levels}
          events={chartEvents}
          context={chartContext}
          locateTs={isOneDay ? located.ts : null}
          referencePrice={frame ? (frames[0]?.spot ?? null) : (firstBar?.open ?? null)}
          preClose={isFiniteNumber(preClose) && preClose > 0 ? preClose : undefined}
          onWindowChange={(next) => {
            patch({ window: next, freq: windowDefaultFreq(next) });
            tell('chart_pref');
          }}
          onFreqChange={(next) => {
            patch({ freq: next });
            tell('chart_pref');
          }}
          onPrefChange={() => tell('chart_pref')}
          onStrikeSelect={selectStrike}
          refreshSlot={<MarketRefreshControl profile={symbol.profile} onRefresh={refresh} />}
          footerTrailing={
            window === '1D' &&
            !isAwaiting && (
              <ReplayEventActions
                eventCount={structure.events.length}
                isLookingBack={frame !== null || located.ts !== null}
                onOpenEvents={openEvents}
                onGoLive={returnToLive}
              />
            )
          }
        />
        {!isAwaiting && (
          <ReplayControls
            frameCount={frames.length}
            frameIndex={replay.frameIndex}
            isReplay={frame !== null}
            marks={marks}
            axisTicks={ticks}
            activeKey={activeMark?.key}
            chartWindow={window}
            onSeek={(index) => {
              setLocated({ ...located, key: null });
              replay.seekToIndex(index);
            }}
            onFocusMark={({ ts, key }) => locate(ts, key)}
            onRetry={replay.hasFailed ? () => void replay.reload().catch(() => undefined) : undefined}
            onEnable={() => {
              patch(resolveTimeframe({ window: '1D', freq }, 'keep-window'));
              tell('timeline_enabled');
            }}
          />
        )}
      </div>
      <aside className="w-73 shrink-0 overflow-y-auto border-l">
        {/* Opened anew with each month: the sum of all months must not be older than the figures beside it. */}
        <GexSummarySidebar
          key={symbol.key}
          symbol={symbol}
          session={session}
          enabled={active}
          frames={frames}
          frame={frame}
        />
      </aside>
      {located.isListOpen && !isAwaiting && (
        <EvidenceDialog
          session={session}
          events={structure.events}
          frames={frames}
          context={context}
          focusKey={located.key}
          focusTs={activeMark?.ts ?? located.ts}
          onLocate={(event) => locate(event.ts, eventIdentityKey(event))}
          onClose={() => setLocated({ ...located, isListOpen: false })}
        />
      )}
      {dialog}
    </div>
  );
}
