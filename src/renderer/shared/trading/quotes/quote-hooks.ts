import { useCallback, useEffect, useMemo, useRef, useSyncExternalStore } from 'react';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import { calculateChangePercentage } from '@/shared-core/format/numbers';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { everySecond } from '../../../ground/window/second-hand';
import {
  useCtpMarketDataBus,
  useCtpSession,
  useCtpTradingActions,
  useCtpTradingState,
} from '../provider/hooks';
import { useTradingCore } from '../provider/trading-context';
import { useSelectedValue } from '../provider/use-selected-value';
import type { CtpSessionRuntime } from '../state/ctp-session-runtime';
import type { MarketDataBatch, QuoteState } from './market-data-bus';
import { pickEffectivePrice } from './usable-price';

const NO_INSTRUMENTS: readonly string[] = [];
const NOTHING = () => {};

/** The same list as long as it names the same instruments in the same order. */
function useStableIds(instrumentIds: readonly string[]): readonly string[] {
  const key = instrumentIds.join('\n');
  return useMemo(() => (key === '' ? NO_INSTRUMENTS : key.split('\n')), [key]);
}

/** Calls whenever the session becomes ready, not for being so already. */
function onSessionReady(session: CtpSessionRuntime, listener: () => void): () => void {
  let { status } = session.getState();
  return session.subscribe(() => {
    const previous = status;
    status = session.getState().status;
    if (status === 'ready' && previous !== 'ready') listener();
  });
}

/**
 * Has the gateway send quotes of these instruments as long as the component is there. The owner's id must be
 * unique within the window.
 */
export function useCtpMarketDataDemand(
  ownerId: string,
  instrumentIds: readonly string[],
  enabled: boolean,
): void {
  const { syncMarketDataOwner } = useCtpTradingActions();
  const { sessionRuntime } = useTradingCore('useCtpMarketDataDemand');
  const ids = useStableIds(instrumentIds);
  useEffect(() => {
    if (!enabled || !getElectronAPI()) return;
    const declare = () => syncMarketDataOwner(ownerId, ids);
    declare();
    // Said again after every login: a session may take its subscriptions with it.
    const stop = onSessionReady(sessionRuntime, declare);
    return () => {
      stop();
      syncMarketDataOwner(ownerId, []);
    };
  }, [ownerId, ids, enabled, syncMarketDataOwner, sessionRuntime]);
}

/** For the element that shows the value, and nothing above it. The selector gets nothing when disabled. */
export function useCtpMarketDataValue<Value>(
  instrumentId: string,
  enabled: boolean,
  selector: (tick: MarketTick | undefined) => Value,
): Value {
  const bus = useCtpMarketDataBus();
  const isLive = enabled && instrumentId !== '';
  const subscribe = useCallback(
    (listener: () => void) => (isLive ? bus.subscribeUiInstrument(instrumentId, listener) : NOTHING),
    [bus, instrumentId, isLive],
  );
  const read = useCallback(
    () => (isLive ? bus.getLatest(instrumentId) : undefined),
    [bus, instrumentId, isLive],
  );
  return useSelectedValue(subscribe, read, selector);
}

/** The selector must make the same value of the same quotes: a number, a text, a remembered record. */
export function useCtpMarketDataBatchValue<Value>(
  instrumentIds: readonly string[],
  selector: (ticks: MarketDataBatch) => Value,
): Value {
  const bus = useCtpMarketDataBus();
  const ids = useStableIds(instrumentIds);
  const subscribe = useCallback(
    (listener: () => void) => (ids.length > 0 ? bus.subscribeUiBatch(ids, listener) : NOTHING),
    [bus, ids],
  );
  return useSyncExternalStore(subscribe, () => selector(bus.getLatestMany(ids)));
}

/** Hands on the changed quotes of each drawing. Subscribes anew whenever the list is another one. */
export function useCtpMarketDataBatch(
  instrumentIds: readonly string[],
  enabled: boolean,
  onBatch: (batch: MarketDataBatch) => void,
): void {
  const bus = useCtpMarketDataBus();
  const latest = useRef(onBatch);
  useEffect(() => {
    latest.current = onBatch;
  });
  useEffect(() => {
    if (!enabled || instrumentIds.length === 0) return;
    return bus.subscribeUiBatch(instrumentIds, (batch) => latest.current(batch));
  }, [bus, instrumentIds, enabled]);
}

const selectLastPrice = (tick: MarketTick | undefined) => tick?.lastPrice;

export interface InstrumentQuote {
  readonly price: number;
  readonly hasChangePercent: boolean;
  readonly changePercent: number;
}

/** The live price of a list's row, or the row's own as long as there is none. */
export function useCtpInstrumentQuote(
  instrumentId: string,
  snapshot: { readonly price: number; readonly preClose?: number },
): InstrumentQuote {
  const livePrice = useCtpMarketDataValue(instrumentId, true, selectLastPrice);
  const price = pickEffectivePrice(livePrice, snapshot.price);
  const preClose = snapshot.preClose ?? 0;
  const hasChangePercent = price > 0 && preClose > 0;
  return {
    price,
    hasChangePercent,
    changePercent: hasChangePercent ? calculateChangePercentage(preClose, price) : 0,
  };
}

/** The user is logged in to trade, but no quotes come: what still stands there may be far from the market. */
export function useAreQuotesInterrupted(): boolean {
  const isFlowing = useCtpTradingState(hasLiveQuotes);
  return useCtpSession().status === 'ready' && !isFlowing;
}

/** Whether the instrument's quote is live; turns "stale" by itself when ticks stay away. */
export function useCtpQuoteStatus(instrumentId: string, staleAfterMs?: number): QuoteState['status'] {
  const bus = useCtpMarketDataBus();
  const isFlowing = useCtpTradingState(hasLiveQuotes);
  const isConnected = useCtpSession().status === 'ready' && isFlowing;
  const subscribe = useCallback(
    (listener: () => void) => {
      const stops = [bus.subscribeUiInstrument(instrumentId, listener), everySecond(listener)];
      return () => {
        for (const stop of stops) stop();
      };
    },
    [bus, instrumentId],
  );
  const options = staleAfterMs === undefined ? {} : { staleAfterMs };
  return useSyncExternalStore(subscribe, () => bus.getQuoteState(instrumentId, isConnected, options).status);
}
