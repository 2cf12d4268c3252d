/*
 * Checks that a window's copy of the trading state stays equal to the store it follows.
 * Differences between two states are written as updates, passed through JSON and put together
 * again by a reader that lives through all rounds of a test. Quotes make the same trip in their
 * own row format, and a hand-driven bridge fixes the order in which patches, batches and the
 * snapshot answer arrive.
 */
import { describe, expect, it, vi } from 'vitest';
import { DEFAULT_TRADING_STATE, type TradingState } from '../state/trading-state';
import { TradingStore } from '../state/trading-store';
import { sampleInstrument, sampleOrder, samplePosition, sampleTrade } from '../testing/sample-records';
import { followTradingState } from './follow-trading-state';
import { type MarketBatchText, readMarketBatch, writeMarketBatch } from './market-batch';
import { StateReader } from './state-reader';
import { describeStateChange, type StateUpdate } from './state-update';

/**
 * Copies lose object identity and undefined fields, so the reader cannot lean on records shared
 * with the store.
 */
const travel = <T>(value: T): T => JSON.parse(JSON.stringify(value));

/** Numbers that look random and come again in every run. */
function createDice(seed: number) {
  let state = seed;
  return (sides: number) => {
    state = (state * 1_103_515_245 + 12_345) % 2_147_483_648;
    // The state stays below the modulus, so a roll lies between 0 and sides - 1. Seed 7 leads to
    // 1282168116 first, about 0.597 of the modulus, and roll(12) gives 7.
    return Math.floor((state / 2_147_483_648) * sides);
  };
}

describe('a window', () => {
  it('has the same state after every change', () => {
    const store = new TradingStore();
    const reader = new StateReader();
    const roll = createDice(7);
    let known: TradingState | undefined;
    // Only 1500 different ids, so that later edits also hit records that exist already.
    const id = () => String(roll(1500));
    const edits = [
      () => store.upsertOrder(sampleOrder({ orderSysId: id(), orderRef: '', volumeTraded: roll(9) })),
      () => store.addTrade(sampleTrade({ tradeKey: id(), orderSysId: id(), commission: roll(9) })),
      () => store.commitPositionsSnapshot({ [id()]: samplePosition({ position: roll(9) }) }),
      () =>
        store.mergeInstrumentsById(
          Array.from({ length: roll(900) }, () =>
            sampleInstrument({ instrumentId: id(), priceTick: roll(3) }),
          ),
        ),
      () => store.updateInstruments(store.getState().instruments.toReversed().slice(roll(20))),
      () => store.updateWSStatus('connected', id()),
      () => roll(30) === 0 && store.resetTradingSession(),
    ];

    for (let round = 0; round < 120; round += 1) {
      // Runs 1 to 12 edits before the states are compared, so one change may span several fields.
      for (let count = roll(12); count >= 0; count -= 1) edits[roll(edits.length)]?.();
      const updates = [...describeStateChange(known, store.getState())];
      const patches = updates.map((update) => reader.read(travel(update)));
      // Only the last message of a change may yield a patch. Even without any difference one empty
      // update is sent, and its patch is an empty object, which still counts as true.
      expect(patches.findIndex(Boolean)).toBe(updates.length - 1);
      known = store.getState();
      expect(reader.state).toEqual(known);
    }
  });

  it('is sent one changed order of many alone, and a whole catalogue in pieces', () => {
    const orders = Array.from({ length: 5000 }, (_, index) => sampleOrder({ orderSysId: String(index) }));
    const store = new TradingStore({ initialState: { orders } });
    const known = store.getState();
    store.upsertOrder({ ...orders[2500]!, volumeTraded: 1 });
    const [update, ...others] = describeStateChange(known, store.getState());
    expect(others).toEqual([]);
    // The lists agree in their first 2500 and last 2499 records, hence the second stretch starts
    // at 5000 - 2499 = 2501.
    expect(update?.changes).toEqual([
      ['orders', { keep: [0, 2500] }],
      ['orders', { add: [{ ...orders[2500], volumeTraded: 1 }] }],
      ['orders', { keep: [2501, 5000] }],
    ]);

    const pieces = [...describeStateChange(undefined, known)];
    const reader = new StateReader();
    for (const piece of pieces) reader.read(piece);
    const before = reader.state.orders;
    reader.read(travel(update!));
    // Kept stretches are sliced from the reader's own list, so untouched records remain the very
    // same objects and only the one that travelled differs.
    const changed = reader.state.orders.flatMap((order, index) => (order === before[index] ? [] : index));
    expect(changed).toEqual([2500]);
    expect(pieces.length).toBeGreaterThan(10);
    expect(Math.max(...pieces.map((piece) => JSON.stringify(piece).length))).toBeLessThan(400_000);
  });

  it('gets quotes as they are, with gaps where the exchange gives nothing', () => {
    const quote = {
      instrumentId: 'rb2605',
      lastPrice: 3500.5,
      openPrice: 0,
      preSettlementPrice: 3480,
      preClose: 3485,
      bidPrice1: 3500,
      bidVolume1: 7,
      askPrice1: 0,
      askVolume1: 0,
      volume: 12,
      openInterest: 99,
    };
    const deep = {
      ...quote,
      bidPrice5: -3,
      updateTime: '09:30:00',
      tradingDay: '20260105',
      updateMillisec: 0,
    };
    const batches = [
      { ticks: [quote, deep] },
      { ticks: [], reset: true },
      { ticks: [], gone: ['rb2605'] },
    ] as const;
    for (const batch of batches) {
      // Strict equality tells an absent field from an undefined one: gaps travel as null and must
      // vanish again, while zeros such as openPrice must stay.
      expect(readMarketBatch(travel(writeMarketBatch(batch)))).toStrictEqual(batch);
    }
  });

  it('starts with the snapshot and hears nothing of what was sent to the page before it', async () => {
    const listeners: ((update: StateUpdate) => void)[] = [];
    let publish = (_text: MarketBatchText) => {};
    let answer = (_snapshot: { marketData: [] }) => {};
    const unsubscribeCtp = vi.fn();
    const follower = { onSnapshot: vi.fn(), onPatch: vi.fn(), onMarketBatch: vi.fn(), onFailure: vi.fn() };
    const stop = followTradingState(
      {
        onCtpStatePatch: (listener) => {
          listeners.push(listener);
          return () => listeners.splice(0);
        },
        onCtpMarketBatch: (listener) => {
          publish = listener;
          return () => {};
        },
        // Holds the answer back until the test gives it, so that updates can come in before the
        // snapshot.
        subscribeCtp: () => new Promise((resolve) => (answer = resolve)),
        unsubscribeCtp,
      },
      follower,
    );
    const tell = (update: StateUpdate) => listeners[0]?.(update);
    // Without a restart before it, the reader is still idle and drops this.
    tell({ changes: [['tradingDay', { value: 'old' }]] });
    publish(writeMarketBatch({ ticks: [] }));
    // Opens the change but leaves it incomplete; the next message closes it, and both fields show
    // up in the snapshot instead of in a patch.
    tell({ restart: true, more: true, changes: [['tradingDay', { value: '20260105' }]] });
    tell({ changes: [['isLoggedIn', { value: true }]] });
    answer({ marketData: [] });
    await vi.waitFor(() => expect(follower.onSnapshot).toHaveBeenCalled());
    const state = { ...DEFAULT_TRADING_STATE, tradingDay: '20260105', isLoggedIn: true };
    expect(follower.onSnapshot).toHaveBeenCalledWith(state, []);
    expect(follower.onMarketBatch).not.toHaveBeenCalled();

    tell({ changes: [['isLoggedIn', { value: false }]] });
    expect(follower.onPatch.mock.calls).toEqual([[{ isLoggedIn: false }]]);
    stop();
    expect([listeners.length, unsubscribeCtp.mock.calls.length]).toEqual([0, 1]);
  });
});
