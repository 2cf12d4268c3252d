import { expect, it } from 'vitest';
import type { ProtocolAdapter } from '../adapter/protocol-adapter';
import { StrategyBatches } from './strategy-batches';

it('"cancel all" stops the rest of a batch, but nothing after it and no other window', () => {
  const adapter = { beginStrategyBatch: () => {}, endStrategyBatch: () => {} } as unknown as ProtocolAdapter;
  const batches = new StrategyBatches(adapter);
  batches.begin(1, 'spread');
  batches.stopAll();
  expect(() => batches.requireGoing(1)).toThrow('其余部分未发出');
  expect(() => batches.requireGoing(2)).not.toThrow();
  batches.end('spread');
  batches.begin(1, 'another');
  expect(() => batches.requireGoing(1)).not.toThrow();
});
