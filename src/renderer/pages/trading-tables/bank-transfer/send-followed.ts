import type { BankRequestAck, BankTransferStage } from '@/ctp-trading/requests/bank-transfer';
import { showOrderNotice } from '../../../shared/order-tickets/sending/order-notice';
import { bankRequestErrorText, stageStatusText, TRANSFER_UNANSWERED } from './bank-texts';
import type { TransferDirection } from './transfer-state';

interface Followed {
  readonly direction: TransferDirection;
  readonly listen: (listener: (stage: BankTransferStage) => void) => () => void;
  /** The dialog that it was sent from is open, and tells of it. */
  readonly isSeen: () => boolean;
}

/** Sends a transfer. Once its dialog is closed, a notice alone can tell that no money has moved, or that nobody knows. */
export async function sendFollowed(
  { direction, listen, isSeen }: Followed,
  send: () => Promise<BankRequestAck>,
): Promise<BankRequestAck> {
  const tell = (fate: '失败' | '结果未知', description: string) => {
    const title = `${direction === 'deposit' ? '资金转入' : '资金转出'}${fate}`;
    if (!isSeen()) showOrderNotice({ tone: fate === '失败' ? 'error' : 'warning', title, description });
  };
  /** Empty until it is answered: no other one goes out before. */
  let sentId = '';
  const stop = listen(({ reqId, direction: of, stage, errorMsg }) => {
    if (of !== direction || (sentId && reqId !== sentId) || stage === 'accepted') return;
    if (stage === 'unknown') return tell('结果未知', stageStatusText(stage));
    stop();
    if (stage === 'failed') tell('失败', stageStatusText(stage, errorMsg));
  });
  try {
    const ack = await send();
    sentId = ack.reqId;
    if (ack.success) return ack;
    // A refusal carries a code. Without one nobody has answered, and the money may have moved.
    if (!ack.errorCode) tell('结果未知', TRANSFER_UNANSWERED);
    else {
      stop();
      tell('失败', bankRequestErrorText(ack.errorCode, ack.errorMessage));
    }
    return ack;
  } catch (error) {
    stop();
    tell('失败', (error instanceof Error && error.message) || '转账未发出');
    throw error;
  }
}
