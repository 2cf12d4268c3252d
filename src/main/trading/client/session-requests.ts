import type { SettlementHistoryResult, SiteProbeResult } from '@/ctp-trading/requests/session';
import type { ClientContext } from './client-context';
import { PendingReplies } from './pending-replies';

export const SITE_PROBE_TIMEOUT_MS = 30_000;
/** Longer than the gateway's own wait, which may end in a query that comes in pieces. */
export const SETTLEMENT_HISTORY_TIMEOUT_MS = 20_000;
export const QUERY_TRADER_PREPARE_TIMEOUT_MS = 10_000;

export interface QueryTraderPreparation {
  readonly success: boolean;
  readonly errorMsg: string;
  readonly timedOut: boolean;
}

/** Sites, settlement history and the preparation of the query login. */
export class SessionRequests {
  readonly #context: ClientContext;
  readonly #probes = new PendingReplies<SiteProbeResult>();
  readonly #histories = new PendingReplies<SettlementHistoryResult>();
  readonly #preparations = new PendingReplies<QueryTraderPreparation>();
  #inFlightProbe: { readonly key: string; readonly result: Promise<SiteProbeResult> } | undefined;

  constructor(context: ClientContext) {
    this.#context = context;
    context.listen('siteProbeReceived', ({ reqId, result }) => {
      this.#probes.settle(reqId, () => result);
    });
    context.listen('settlementHistoryReceived', ({ reqId, success, content, errorMessage }) => {
      this.#histories.settle(reqId, () => ({ success, content, errorMessage }));
    });
    context.listen('queryTraderPrepareAck', ({ reqId, success, errorMsg }) => {
      this.#preparations.settle(reqId, () => ({ success, errorMsg, timedOut: false }));
    });
  }

  /** Two probes of the same sites share one request. */
  probeSites(siteIds: readonly string[]): Promise<SiteProbeResult> {
    const key = siteIds.join('\n');
    if (this.#inFlightProbe?.key === key) return this.#inFlightProbe.result;
    let reqId: string;
    try {
      reqId = this.#context.gateway.send('site.probe', { site_ids: [...siteIds] });
    } catch {
      return Promise.resolve(failedProbe('DISCONNECTED', '连接已断开'));
    }
    const onTimeout = () => failedProbe('TIMEOUT', 'Site probe timed out');
    const probe = { key, result: this.#probes.wait(reqId, undefined, SITE_PROBE_TIMEOUT_MS, onTimeout) };
    this.#inFlightProbe = probe;
    void probe.result.then(() => {
      if (this.#inFlightProbe === probe) this.#inFlightProbe = undefined;
    });
    return probe.result;
  }

  async querySettlementHistory(mode: string, value: string): Promise<SettlementHistoryResult> {
    const reqId = this.#context.gateway.send('settlement.history.query', { mode, value });
    return this.#histories.wait(reqId, undefined, SETTLEMENT_HISTORY_TIMEOUT_MS, () =>
      failedHistory('Settlement query timed out'),
    );
  }

  async prepareQueryTrader(): Promise<QueryTraderPreparation> {
    const reqId = this.#context.gateway.send('query_trader.prepare');
    return this.#preparations.wait(reqId, undefined, QUERY_TRADER_PREPARE_TIMEOUT_MS, () => ({
      success: false,
      errorMsg: `查询 TD 准备超时（${QUERY_TRADER_PREPARE_TIMEOUT_MS} ms）`,
      timedOut: true,
    }));
  }

  /** Sites can be probed without a login, so their answers only end with the link. */
  clearProbes(): void {
    this.#inFlightProbe = undefined;
    this.#probes.settleAll(() => failedProbe('DISCONNECTED', '连接已断开'));
  }

  clear(errorMsg: string): void {
    this.#preparations.settleAll(() => ({ success: false, errorMsg, timedOut: false }));
    this.#histories.settleAll(() => failedHistory(errorMsg));
  }
}

function failedProbe(errorCode: string, errorMessage: string): SiteProbeResult {
  return { success: false, sites: [], errorCode, errorMessage };
}

function failedHistory(errorMessage: string): SettlementHistoryResult {
  return { success: false, content: '', errorMessage };
}
