import { create } from 'zustand';
import type { CloseReplaceCandidate } from './close-replace';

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

export function setTicketProgress(ticketId: string, progress: TicketProgress | undefined): void {
  useTicketProgressStore.setState(({ byTicketId: { [ticketId]: _former, ...others } }) => ({
    byTicketId: progress ? { ...others, [ticketId]: progress } : others,
  }));
}
