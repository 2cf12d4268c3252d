import { useState } from 'react';
import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import { showOrderNotice } from '../../../shared/order-tickets/sending/order-notice';
import {
  useCtpOrderRuntime,
  useCtpTradingActions,
  useCtpTradingSnapshot,
} from '../../../shared/trading/provider/hooks';
import { buildPositionBatch } from './build-batch';
import type { BatchAction } from './model/batch-draft';
import { type CloseVolumeSpec, DEFAULT_CLOSE_VOLUME_SPEC } from './model/close-volume';
import type { PositionRow } from './model/position-row';
import { type PositionBatchDraft, submitPositionBatch } from './submit-batch';
import { useBatchMarket } from './use-batch-market';

interface BatchRequest {
  readonly action: BatchAction;
  readonly rows: readonly PositionRow[];
  readonly origin: PositionBatchDraft['origin'];
  readonly spec?: CloseVolumeSpec;
}

/** The batch that waits for the user's word, and its way to the broker. */
export function usePositionBatch(positions: readonly PositionRow[], onDone: () => void) {
  const [draft, setDraft] = useState<PositionBatchDraft | null>(null);
  const readState = useCtpTradingSnapshot();
  const { submitMany } = useCtpOrderRuntime();
  const { startReversePosition } = useCtpTradingActions();
  const market = useBatchMarket();
  return {
    draft,
    ask({ action, rows, origin, spec = DEFAULT_CLOSE_VOLUME_SPEC }: BatchRequest) {
      const batch = buildPositionBatch(action, rows, spec, positions, readState());
      setDraft({ ...batch, id: crypto.randomUUID(), origin });
    },
    drop: () => setDraft(null),
    async submit(confirmed: PositionBatchDraft, mode: PriceMode) {
      const port = { submitMany, startReversePosition, market, hasLiveQuotes: hasLiveQuotes(readState()) };
      const { isDone, notice } = await submitPositionBatch(confirmed, mode, port);
      if (notice) showOrderNotice(notice);
      if (isDone) onDone();
    },
  };
}
