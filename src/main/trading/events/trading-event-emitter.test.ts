import { beforeEach, describe, expect, it, vi } from 'vitest';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { sampleInstrument, sampleOrder } from '@/ctp-trading/testing/sample-records';
import { mapOrderErrorDetail } from '../mapping/map-orders';
import { setupStoreEventListeners } from './store-event-listeners';
import { type InstrumentsQueried, TradingEventEmitter } from './trading-event-emitter';

const quiet = { debug: vi.fn(), info: vi.fn(), warn: vi.fn(), error: vi.fn() };

describe('event emitter', () => {
  it('calls those who listened when the event was raised, whatever they do to each other', () => {
    const emitter = new TradingEventEmitter(quiet);
    const calls: string[] = [];
    const removed = () => calls.push('removed');
    emitter.on('sessionExpired', () => {
      calls.push('first');
      emitter.off('sessionExpired', removed);
      emitter.on('sessionExpired', () => calls.push('late'));
      throw new Error('boom');
    });
    emitter.on('sessionExpired', removed);
    emitter.emit('sessionExpired');
    expect(calls).toEqual(['first', 'removed']);
    expect(quiet.error).toHaveBeenCalledWith(
      '[EventEmitter] Error in listener for event "sessionExpired":',
      expect.any(Error),
    );
  });

  it('removes a one-shot listener also when it throws', () => {
    const emitter = new TradingEventEmitter(quiet);
    const listener = vi.fn(() => {
      throw new Error('boom');
    });
    emitter.once('siteListFailed', listener);
    emitter.emit('siteListFailed', { reason: 'x', code: 'no-sites' });
    emitter.emit('siteListFailed', { reason: 'x', code: 'no-sites' });
    expect(listener).toHaveBeenCalledTimes(1);
  });
});

describe('the store follows the events', () => {
  let emitter: TradingEventEmitter;
  let store: TradingStore;
  const onOrderCommitted = vi.fn();

  beforeEach(() => {
    emitter = new TradingEventEmitter();
    store = new TradingStore();
    onOrderCommitted.mockClear();
    setupStoreEventListeners(emitter, store, { logger: quiet, onOrderCommitted });
  });

  it('says which fronts are down', () => {
    emitter.emit('mdDisconnected');
    expect(store.getState().statusCode).toBe('market-down');
    emitter.emit('traderDisconnected');
    emitter.emit('mdDisconnected');
    expect(store.getState()).toMatchObject({
      wsStatus: 'disconnected',
      statusCode: 'fronts-down',
      statusMessage: '交易和行情前置均已断开',
      connectionOverlay: 'ctp',
    });
  });

  it('keeps the investor name when an account report has none', () => {
    emitter.emit('investorQueried', { investorName: '张三', investorId: '8001' });
    emitter.emit('accountQueried', {
      account: { ...store.getState().account, investorName: '', balance: 5 },
    });
    expect(store.getState().account).toMatchObject({ investorName: '张三', accountId: '8001', balance: 5 });
  });

  it('passes on order reports that changed something, and only those', () => {
    const payload = { order: sampleOrder(), eventSource: 'realtime' } as const;
    emitter.emit('orderUpdated', payload);
    emitter.emit('orderUpdated', payload);
    expect(onOrderCommitted.mock.calls).toEqual([[{ current: payload.order, changed: true }, payload]]);
  });

  it('notes a refused order in the log, and not whose it is', () => {
    const orderDetail = mapOrderErrorDetail({ investor_id: '8001', instrument_id: 'rb2610' })!;
    emitter.emit('orderError', { context: 'OrderInsert', message: 'x', orderDetail });
    const noted = JSON.stringify(quiet.warn.mock.lastCall);
    expect([noted.includes('rb2610'), noted.includes('8001')]).toEqual([true, false]);
  });

  describe('instrument catalogue', () => {
    const [a, b] = [sampleInstrument({ instrumentId: 'a' }), sampleInstrument({ instrumentId: 'b' })];
    const batch = (fields: Partial<InstrumentsQueried>) =>
      emitter.emit('instrumentsQueried', { instruments: [], isLast: false, batchCount: 1, ...fields });
    const ids = () => store.getState().instruments.map((instrument) => instrument.instrumentId);

    it('grows during a background refresh and is replaced at its end', () => {
      store.updateInstruments([a]);
      batch({ instruments: [b], queryPhase: 'background' });
      expect(ids()).toEqual(['a', 'b']);
      expect(store.getState().instrumentCatalogStatus.loading).toBe(true);
      batch({ instruments: [b], queryPhase: 'background', isLast: true });
      expect(ids()).toEqual(['b']);
      expect(store.getState().instrumentCatalogStatus).toMatchObject({ source: 'network', loading: false });
    });

    it('waits for the end of a cache delivery', () => {
      batch({ instruments: [a], source: 'cache' });
      expect(ids()).toEqual([]);
      batch({ instruments: [a, b], source: 'cache', isLast: true });
      expect(ids()).toEqual(['a', 'b']);
      expect(store.getState().instrumentCatalogStatus.source).toBe('cache');
    });

    it('survives an empty answer, which still ends the loading of a live query', () => {
      store.updateInstruments([a]);
      batch({ source: 'cache' });
      const loading = store.getState().instrumentCatalogStatus;
      batch({ source: 'cache', isLast: true });
      expect(store.getState().instrumentCatalogStatus).toBe(loading);
      batch({ source: 'query', isLast: true });
      expect(store.getState().instrumentCatalogStatus).toEqual({ ...loading, loading: false });
      expect(ids()).toEqual(['a']);
    });

    it.each([
      ['query.instrument', false],
      ['OnRspQryInstrument', false],
      ['OnRspQryInvestorPosition', true],
    ])('a query error of %s leaves it loading: %s', (context, loading) => {
      store.updateInstrumentCatalogStatus({ loading: true });
      emitter.emit('queryError', { context, message: 'x' });
      expect(store.getState().instrumentCatalogStatus.loading).toBe(loading);
    });
  });
});
