import { expect, it } from 'vitest';
import type { StateUpdate } from '@/ctp-trading/replica/state-update';
import { DEFAULT_TRADING_STATE } from '@/ctp-trading/state/trading-state';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import { StateFeed } from './state-feed';

it('sends a change that comes while a long one is being sent right after it', async () => {
  const updates: StateUpdate[] = [];
  const feed = new StateFeed((update) => updates.push(update));
  const instruments = Array.from({ length: 2000 }, (_, index) =>
    sampleInstrument({ instrumentId: `m2609-C-${index}` }),
  );
  const state = { ...DEFAULT_TRADING_STATE, instruments };
  const sending = feed.publish(state);
  expect(updates.at(-1)?.more).toBe(true);
  void feed.publish({ ...state, isLoggedIn: true });
  await sending;
  expect(updates.at(-1)).toEqual({ changes: [['isLoggedIn', { value: true }]] });
});
