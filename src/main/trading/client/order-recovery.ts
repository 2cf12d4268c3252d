import type { ClientContext } from './client-context';
import { PendingReplies } from './pending-replies';

export const RECOVERY_RESOLVE_TIMEOUT_MS = 10_000;

/** What somebody found out about an order whose submission was in doubt. */
export interface RecoveryInput {
  readonly clientOrderId: string;
  /** YYYYMMDD */
  readonly tradingDay: string;
  /** "ACCEPTED": the order did reach the broker; "REJECTED": it did not. */
  readonly resolution: string;
  readonly actor: string;
  readonly role: string;
  readonly auditId: string;
  readonly reason: string;
}

export interface RecoveryResult {
  readonly success: boolean;
  readonly clientOrderId: string;
  readonly errorCode: string;
  readonly errorMessage: string;
}

export class OrderRecovery {
  readonly #context: ClientContext;
  readonly #waits = new PendingReplies<RecoveryResult, { readonly clientOrderId: string }>();

  constructor(context: ClientContext) {
    this.#context = context;
    context.listen('recoveryResolveAck', ({ reqId, success, clientOrderId, errorCode, errorMessage }) => {
      this.#waits.settle(reqId, (request) => ({
        success,
        clientOrderId: clientOrderId || request.clientOrderId,
        errorCode,
        errorMessage,
      }));
    });
  }

  async resolveRecovery(input: RecoveryInput): Promise<RecoveryResult> {
    const { clientOrderId, tradingDay, resolution, actor, role, auditId, reason } = input;
    const refuse = (errorCode: string, errorMessage: string): RecoveryResult => ({
      success: false,
      clientOrderId,
      errorCode,
      errorMessage,
    });
    if (!/^\d{8}$/.test(tradingDay)) return refuse('INVALID_TRADING_DAY', '交易日必须是 YYYYMMDD');
    if (resolution !== 'ACCEPTED' && resolution !== 'REJECTED') {
      return refuse('INVALID_RESOLUTION', '人工恢复结果无效');
    }
    if (!role.trim()) return refuse('INVALID_ROLE', '人工恢复角色审计标签不能为空');

    const reqId = this.#context.gateway.send('recovery.resolve', {
      client_order_id: clientOrderId,
      trading_day: tradingDay,
      resolution,
      actor,
      role,
      audit_id: auditId,
      reason,
    });
    return this.#waits.wait(reqId, { clientOrderId }, RECOVERY_RESOLVE_TIMEOUT_MS, () =>
      refuse('RECOVERY_RESOLVE_TIMEOUT', '人工恢复请求超时'),
    );
  }

  clear(errorCode: string, errorMessage: string): void {
    this.#waits.settleAll(({ clientOrderId }) => ({
      success: false,
      clientOrderId,
      errorCode,
      errorMessage,
    }));
  }
}
