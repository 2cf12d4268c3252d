import { useEffect, useState } from 'react';
import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import { noteNewQuestion } from '../../../ground/window/unread-question';
import { tellOfOrders } from '../../../shared/order-tickets/sending/tell-of-orders';
import { describeAddedLots } from '../../../shared/order-tickets/ticket/added-lots';
import {
  useCtpOrderRuntime,
  useCtpTradingActions,
  useCtpTradingSessionView,
  useCtpTradingSnapshot,
} from '../../../shared/trading/provider/hooks';
import { buildPositionBatch } from './build-batch';
import type { BatchAction } from './model/batch-draft';
import { type CloseVolumeSpec, DEFAULT_CLOSE_VOLUME_SPEC } from './model/close-volume';
import { findContractsClosed } from './model/closed-positions';
import { heldNow } from './model/held-now';
import type { PositionRow } from './model/position-row';
import { type PositionBatchDraft, submitPositionBatch } from './submit-batch';
import { useBatchMarket } from './use-batch-market';
import { usePositionRows } from './use-position-rows';

export interface BatchRequest {
  readonly action: BatchAction;
  readonly rows: readonly PositionRow[];
  readonly origin: PositionBatchDraft['origin'];
  readonly spec?: CloseVolumeSpec;
}

/** The orders of a batch that waits for the user's word, and their way to the broker. */
export function usePositionBatch(request: BatchRequest, onDone: () => void) {
  const { all, held } = usePositionRows();
  const readState = useCtpTradingSnapshot();
  const { submitMany } = useCtpOrderRuntime();
  const { startReversePosition } = useCtpTradingActions();
  const market = useBatchMarket();
  const write = (): { draft: PositionBatchDraft; asked: readonly PositionRow[] } => {
    const { action, rows, origin, spec = DEFAULT_CLOSE_VOLUME_SPEC } = request;
    const state = readState();
    const asked = rows.map((row) => heldNow(row, state.positions));
    return { draft: { ...buildPositionBatch(action, asked, spec, all, state), origin }, asked };
  };
  const [{ draft, asked }, setWritten] = useState(write);
  const [heldAtFirst] = useState(held);
  const concerned = request.origin === 'all' ? held : findContractsClosed(draft.rows, asked, held);
  // Lots may have been traded, and a lock names the login that it was planned in.
  const isReady = useCtpTradingSessionView().phase === 'ready';
  const [wasReady, setWasReady] = useState(isReady);
  if (wasReady !== isReady) {
    setWasReady(isReady);
    if (isReady) setWritten(write());
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: other orders are another question
  useEffect(noteNewQuestion, [draft]);
  return {
    draft,
    // After a break of the session the orders are for what their positions hold by then.
    addedText: describeAddedLots([...heldAtFirst, ...asked], concerned),
    async submit(mode: PriceMode) {
      const port = { submitMany, startReversePosition, market, hasLiveQuotes: hasLiveQuotes(readState()) };
      const { isDone, describe, orders = [] } = await submitPositionBatch(draft, mode, port);
      if (describe) tellOfOrders(describe, orders, `position-batch:${crypto.randomUUID()}`, false);
      if (isDone) onDone();
    },
  };
}
