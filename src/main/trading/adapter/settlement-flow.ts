import { DEFAULT_SETTLEMENT } from '@/ctp-trading/records/session';
import type { GatewayData } from '@/gateway-protocol/message';
import { readError, readFlag, readIsLast, readText } from '@/gateway-protocol/read-values';
import type { AdapterContext } from './adapter-context';
import type { ConnectionStatus } from './connection-status';

const DECLINE_FAILED = '取消结算确认失败';

const CONFIRMED = { loading: false, visible: false, confirmed: true } as const;

/** What the statement needs to know of the login that it belongs to. */
export interface StatementStage {
  /** The gateway waits for the user's answer, and the login has not failed. */
  mayBeShown(): boolean;
  /** The login whose statement is on its way, if one is. */
  findExpectedGeneration(): number | undefined;
}

/** The settlement statement that the user has to confirm before he may trade. */
export class SettlementFlow {
  readonly #context: AdapterContext;
  readonly #stage: StatementStage;
  #content = '';
  /** All of it: what comes now is the same once more. */
  #isWhole = false;
  /** Frames that came before the gateway began to wait for the user. */
  #pendingSettlementInfo: { readonly generation: number; readonly frames: GatewayData[] } | undefined;
  /** Stays on the screen over whatever else arrives of the statement. */
  #settlementDeclineError = '';

  constructor(context: AdapterContext, stage: StatementStage) {
    this.#context = context;
    this.#stage = stage;
  }

  handleInfo(frame: GatewayData): void {
    if (this.#stage.mayBeShown()) {
      this.#showFrame(frame);
      this.#restoreDeclineError();
      return;
    }
    const generation = this.#stage.findExpectedGeneration();
    if (generation === undefined) return;
    if (this.#pendingSettlementInfo?.generation !== generation) {
      this.#pendingSettlementInfo = { generation, frames: [] };
    }
    this.#pendingSettlementInfo.frames.push(frame);
  }

  /** Shows the frames that came early, once their time has come; those of another login go. */
  consumePendingInfo(status: ConnectionStatus): void {
    const pending = this.#pendingSettlementInfo;
    if (!pending) return;
    if (this.#stage.findExpectedGeneration() === pending.generation) return;
    this.#pendingSettlementInfo = undefined;
    if (pending.generation !== status.sessionGeneration || !this.#stage.mayBeShown()) return;
    for (const frame of pending.frames) this.#showFrame(frame);
    this.#restoreDeclineError();
  }

  dropPendingInfo(exceptOfGeneration?: number): void {
    if (this.#pendingSettlementInfo?.generation !== exceptOfGeneration)
      this.#pendingSettlementInfo = undefined;
  }

  /** The answer to the gateway's own question, or to the user's confirmation. */
  handleConfirm(data: GatewayData): void {
    if (!readIsLast(data)) return;
    const { emitter, store } = this.#context;
    const confirmed = readFlag(data.is_confirmed);
    if (!readFlag(data.is_query_response)) {
      emitter.emit('settlementConfirmed', { confirmed });
      if (confirmed) this.markConfirmed();
    } else if (this.#stage.mayBeShown()) {
      if (confirmed) {
        this.markConfirmed();
      } else {
        this.#content = '';
        this.#isWhole = false;
        store.updateSettlement({ content: '', confirmed: false, loading: true, visible: true });
      }
    }
  }

  handleConfirmAck(data: GatewayData): void {
    if (data.success !== false) return;
    const { emitter } = this.#context;
    const { errorCode, errorMessage } = readError(data);
    emitter.emit('settlementConfirmed', { confirmed: false });
    emitter.emit('queryError', {
      context: 'SettlementConfirm',
      message: errorMessage || '结算单确认失败',
      errorCode,
    });
  }

  handleDeclineAck(data: GatewayData): void {
    if (data.success !== false) return;
    const { errorCode, errorMessage } = readError(data);
    const message = errorMessage.includes(DECLINE_FAILED)
      ? errorMessage
      : [DECLINE_FAILED, errorMessage].filter(Boolean).join(': ');
    this.#settlementDeclineError = message;
    this.#context.store.updateWSStatus('connected', message);
    this.#context.emitter.emit('queryError', { context: 'BootstrapSettlementDecline', message, errorCode });
  }

  /** Puts everything about the statement away. */
  clearPresentation(): void {
    this.#forget();
    this.#context.store.updateSettlement(DEFAULT_SETTLEMENT);
  }

  reset(): void {
    this.#forget();
    this.#pendingSettlementInfo = undefined;
  }

  markConfirmed(): void {
    this.#context.login.isSettlementConfirmed = true;
    this.#context.store.updateSettlement(CONFIRMED);
  }

  #forget(): void {
    this.#content = '';
    this.#isWhole = false;
    this.#settlementDeclineError = '';
  }

  #showFrame(frame: GatewayData): void {
    const { emitter, store } = this.#context;
    this.#content = (this.#isWhole ? '' : this.#content) + readText(frame.content);
    this.#isWhole = readIsLast(frame);
    const content = this.#content;
    emitter.emit('settlementInfoReceived', { content });
    if (!this.#isWhole) return;
    store.updateWSStatus('connected', '查询结算单完毕', 'preparing');
    store.updateSettlement({ content, loading: false, visible: true, confirmed: false });
  }

  #restoreDeclineError(): void {
    const message = this.#settlementDeclineError;
    if (message && this.#stage.mayBeShown()) this.#context.store.updateWSStatus('connected', message);
  }
}
