import { create } from 'zustand';
import {
  IDLE,
  type RepriceAction,
  type RepriceState,
  reduceChartOpenOrderRepricePreview,
} from './reprice-state';

interface BegunDeeds {
  readonly reprice: RepriceState;
  /** The orders whose cancels are on their way. */
  readonly cancelling: ReadonlySet<string>;
}

/** What was begun on orders from a chart. The chart itself goes with every break of the session, and comes anew. */
export const useBegunDeeds = create<BegunDeeds>()(() => ({ reprice: IDLE, cancelling: new Set() }));

export const stepReprice = (action: RepriceAction): void =>
  useBegunDeeds.setState(({ reprice }) => ({ reprice: reduceChartOpenOrderRepricePreview(reprice, action) }));

/** Cancels an order once, however often that is confirmed. */
export async function cancelOnce(orderId: string, cancel: () => Promise<boolean>): Promise<boolean> {
  if (useBegunDeeds.getState().cancelling.has(orderId)) return false;
  const mark = (change: (ids: Set<string>) => unknown) =>
    useBegunDeeds.setState(({ cancelling }) => {
      const ids = new Set(cancelling);
      change(ids);
      return { cancelling: ids };
    });
  mark((ids) => ids.add(orderId));
  try {
    return await cancel();
  } finally {
    mark((ids) => ids.delete(orderId));
  }
}
