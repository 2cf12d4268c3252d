import { expect, it } from 'vitest';
import type { ProtocolAdapter } from '../adapter/protocol-adapter';
import { StrategyBatches } from './strategy-batches';

it('"cancel all" stops the rest of a batch, but no other order of its window', () => {
  const adapter = { beginStrategyBatch: () => {}, endStrategyBatch: () => {}, noteBatchOrder: () => {} };
  const batches = new StrategyBatches(adapter as unknown as ProtocolAdapter);
  batches.begin(1, 'spread');
  batches.stopAll();
  expect(() => batches.admit({ batchId: 'spread' })).toThrow('其余部分未发出');
  for (const batchId of [undefined, 'later'])
    expect(() => batches.admit({ ...(batchId && { batchId }) })).not.toThrow();
});
