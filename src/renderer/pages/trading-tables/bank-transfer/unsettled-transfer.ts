import type { BankTransferStage } from '@/ctp-trading/requests/bank-transfer';

export type ListenToStages = (listener: (stage: BankTransferStage) => void) => () => void;

interface Unsettled {
  readonly accountId: string;
  reqId: string;
  readonly stopListening: () => void;
}

/** The last transfer of this window, until its end is known: it outlives the dialog, and the session. */
let unsettled: Unsettled | null = null;

export function settleTransfer(): void {
  unsettled?.stopListening();
  unsettled = null;
}

/** Follows a transfer from the moment in which it is sent, also after its dialog has closed. */
export function followTransfer(accountId: string, listen: ListenToStages): void {
  settleTransfer();
  const stopListening = listen(({ reqId, direction, stage }) => {
    if (direction === 'balance' || (unsettled?.reqId && unsettled.reqId !== reqId)) return;
    if (stage === 'succeeded' || stage === 'failed') settleTransfer();
  });
  unsettled = { accountId, reqId: '', stopListening };
}

export function nameTransfer(reqId: string): void {
  if (unsettled) unsettled.reqId = reqId;
}

export const hasUnsettledTransfer = (accountId: string): boolean => unsettled?.accountId === accountId;
