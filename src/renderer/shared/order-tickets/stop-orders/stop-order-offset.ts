import type { ClosableLots } from '@/ctp-trading/orders/closable-lots';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';
import { isCombination } from '../prices/quoted-price';
import { isAutoOffset, type OpenCloseMode } from '../ticket/order-options';
import type { StopOrderRequest } from './stop-order-request';

/** A stop that waits for its trigger must say beforehand which lots it will close. */
function resolveConditionalAutoOffset(
  mode: OpenCloseMode,
  exchangeId: string,
  { today, earlier }: ClosableLots,
): Offset {
  if (!hasSplitClose(exchangeId)) return 'CLOSE';
  if (mode === 'AUTO_YESTERDAY_FIRST') return earlier > 0 ? 'CLOSEYESTERDAY' : 'CLOSETODAY';
  return today > 0 || earlier <= 0 ? 'CLOSETODAY' : 'CLOSEYESTERDAY';
}

interface SubmittedOffset {
  readonly offset: Offset;
  readonly volume: number;
}

/**
 * For a stop that protects a position: the lots of one kind, all that are wanted or else as many as there are. Where no
 * kind has them all, the larger one is protected.
 */
function resolveChartStopLossOffset(
  choice: Offset | OpenCloseMode,
  exchangeId: string,
  { today, earlier }: ClosableLots,
  volume: number,
): SubmittedOffset {
  if (!isAutoOffset(choice)) return { offset: choice === 'OPEN' ? 'CLOSE' : choice, volume };
  if (!hasSplitClose(exchangeId)) return { offset: 'CLOSE', volume };
  const kinds = [
    { offset: 'CLOSETODAY', lots: today },
    { offset: 'CLOSEYESTERDAY', lots: earlier },
  ] as const;
  const [first, second] = choice === 'AUTO_TODAY_FIRST' ? kinds : [kinds[1], kinds[0]];
  if (first.lots >= volume || second.lots <= 0) return { offset: first.offset, volume };
  const { offset, lots } = first.lots > second.lots ? first : second;
  return { offset, volume: Math.min(lots, volume) };
}

type Terms = Pick<StopOrderRequest, 'exchangeId' | 'productClass' | 'closeOnlyOffsets'>;

/** What the gateway is told of the user's choice. */
export function toSubmittedOffset(
  choice: Offset | OpenCloseMode,
  volume: number,
  { exchangeId, productClass, closeOnlyOffsets }: Terms,
  lots: ClosableLots,
): SubmittedOffset {
  if (closeOnlyOffsets) return resolveChartStopLossOffset(choice, exchangeId, lots, volume);
  if (!isAutoOffset(choice)) return { offset: choice, volume };
  if (isCombination(productClass)) return { offset: 'OPEN', volume };
  return { offset: resolveConditionalAutoOffset(choice, exchangeId, lots), volume };
}
