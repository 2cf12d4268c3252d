import { PendingReplies } from './pending-replies';

const OPERATION_ACK_TIMEOUT_MS = 8_000;

interface OperationReply {
  readonly success: boolean;
  readonly errorMsg: string;
  /** Nobody has said what became of it: it may have been done. */
  readonly isUnknown?: true;
}

interface OperationAck<Operation> extends OperationReply {
  readonly reqId: string;
  readonly operation: Operation;
}

/** Acknowledgements that also say which operation they are for. */
export class OperationAcks<Operation extends string> {
  readonly #waits = new PendingReplies<OperationReply, Operation>();
  readonly #mismatchText: string;

  constructor(mismatchText: string) {
    this.#mismatchText = mismatchText;
  }

  wait(reqId: string, operation: Operation, timeoutText: string): Promise<OperationReply> {
    return this.#waits.wait(reqId, operation, OPERATION_ACK_TIMEOUT_MS, () => failure(timeoutText));
  }

  settle({ reqId, operation, success, errorMsg }: OperationAck<Operation>): void {
    this.#waits.settle(reqId, (expected) =>
      expected === operation ? { success, errorMsg } : failure(this.#mismatchText),
    );
  }

  clear(errorMsg: string): void {
    this.#waits.settleAll(() => failure(errorMsg));
  }
}

function failure(errorMsg: string): OperationReply {
  return { success: false, errorMsg: `${errorMsg}，结果未知，请以列表为准`, isUnknown: true };
}
