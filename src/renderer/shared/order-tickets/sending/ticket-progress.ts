import { create } from 'zustand';
import type { CloseReplaceCandidate } from './close-replace';
import { showOrderNotice } from './order-notice';

/** What is being done with a ticket. It goes on when the panel does not, as when another tab is shown. */
export type TicketProgress =
  | { readonly stage: 'sending' | 'amending' }
  | { readonly stage: 'asking' | 'replacing'; readonly candidate: CloseReplaceCandidate };

const useTicketProgressStore = create<{ readonly byTicketId: Readonly<Record<string, TicketProgress>> }>()(
  () => ({ byTicketId: {} }),
);

export const useTicketProgress = (ticketId: string): TicketProgress | undefined =>
  useTicketProgressStore(({ byTicketId }) => byTicketId[ticketId]);

export const readTicketProgress = (ticketId: string): TicketProgress | undefined =>
  useTicketProgressStore.getState().byTicketId[ticketId];

const goesOut = (progress: TicketProgress | undefined) =>
  progress !== undefined && progress.stage !== 'asking';

/** Its orders go out, or may have. Whoever closes such a ticket must not call them unsent. */
export const isUnderWay = (ticketId: string): boolean => goesOut(readTicketProgress(ticketId));

export function useUnderWay(): typeof isUnderWay {
  const byTicketId = useTicketProgressStore((state) => state.byTicketId);
  return (ticketId) => goesOut(byTicketId[ticketId]);
}

export function setTicketProgress(ticketId: string, progress: TicketProgress | undefined): void {
  useTicketProgressStore.setState(({ byTicketId: { [ticketId]: _former, ...others } }) => ({
    byTicketId: progress ? { ...others, [ticketId]: progress } : others,
  }));
}

/**
 * An order that is on its way stays as it is, and the next one has no legs yet. Whoever picks one meanwhile must know
 * that it isn't taken: he would send the others alone.
 */
export function refuseLegWhileSending(ticketId: string): boolean {
  if (!readTicketProgress(ticketId)) return false;
  const description = '上一委托仍在提交，请在其完成后重新选择';
  showOrderNotice({ tone: 'warning', title: '合约未选中', description }, 'leg-while-sending');
  return true;
}
