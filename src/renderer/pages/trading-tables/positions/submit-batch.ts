import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import type { ReversePositionPlan } from '@/ctp-trading/requests/reverse-position';
import {
  describeOutcome,
  nameFailures,
  sendOrders,
} from '../../../shared/order-tickets/sending/order-outcome';
import type { DescribeSent, SentLeg } from '../../../shared/order-tickets/sending/tell-of-orders';
import { messageOf } from '../../../shared/order-tickets/sending/ticket-end';
import type { CtpOrderEntry } from '../../../shared/trading/provider/order-entry';
import type { CtpTradingActions } from '../../../shared/trading/provider/trading-actions';
import type { BatchDraft } from './model/batch-draft';
import {
  type BatchMarket,
  resolveBatchPlaceOrders,
  uniqueUnresolvedInstrumentIds,
} from './model/batch-orders';

export interface PositionBatchDraft extends BatchDraft {
  /** One row's own action, one of the bar for the selected positions, or the one for all that there are. */
  readonly origin: 'row' | 'batch' | 'all';
}

export interface BatchEnd {
  /** False when nothing that was asked for can stand: the positions stay selected. */
  readonly isDone: boolean;
  /** Absent when the user has been told already. */
  readonly describe?: DescribeSent;
  /** Those that went out: the notice follows them. */
  readonly orders?: readonly SentLeg[];
}

interface BatchPort {
  readonly submitMany: CtpOrderEntry['submitMany'];
  readonly startReversePosition: CtpTradingActions['startReversePosition'];
  readonly market: BatchMarket;
  /** Orders take no price from quotes that have stopped. */
  readonly hasLiveQuotes: boolean;
}

export const QUOTES_STOPPED = '行情已中断，暂时无法按行情报价';

/** Carries out what the user has confirmed, and says how that went. */
export async function submitPositionBatch(
  draft: PositionBatchDraft,
  mode: PriceMode,
  port: BatchPort,
): Promise<BatchEnd> {
  const refuse = (description: string): BatchEnd => ({
    isDone: false,
    describe: () => ({ tone: 'error', title: '无法提交', description }),
  });
  if (!port.hasLiveQuotes) return refuse(QUOTES_STOPPED);
  const unpriced = uniqueUnresolvedInstrumentIds(draft.rows, mode, port.market);
  if (unpriced.length > 0) return refuse(`无法解析价格：${unpriced.join('、')}`);
  return draft.action === 'reverse' ? startReversals(draft, mode, port) : sendBatch(draft, mode, port);
}

async function sendBatch(
  { rows, origin }: PositionBatchDraft,
  mode: PriceMode,
  { market, submitMany }: BatchPort,
): Promise<BatchEnd> {
  const priced = resolveBatchPlaceOrders(rows, mode, market);
  const outcome = await sendOrders(submitMany, priced.ok ? priced.orders : []);
  const success = { title: origin === 'row' ? '委托已提交' : '批量委托已提交', isNews: true } as const;
  return {
    // What may stand must not be sent again.
    isDone: outcome.sent > 0 || outcome.status !== 'refused',
    describe: (sent) => describeOutcome({ ...outcome, sent }, { ...success, description: `${sent} 笔` }),
    orders: outcome.legs,
  };
}

/**
 * Nothing of a reversal is sent from here: it closes first, and opens once all of that has traded. All are started at
 * once: none waits for the question about another one.
 */
async function startReversals(
  { reversePlans, origin }: PositionBatchDraft,
  priceMode: PriceMode,
  { startReversePosition }: BatchPort,
): Promise<BatchEnd> {
  const answers = await Promise.allSettled(
    reversePlans.map(async (plan) => startReversePosition(toReversalInput(plan, priceMode))),
  );
  const failures = answers.flatMap((answer, index) => {
    const contract = reversePlans[index]!.instrumentId;
    if (answer.status === 'rejected') return { contract, reason: messageOf(answer.reason), isRefused: true };
    return answer.value ? [] : { contract, reason: '反手任务已停止', isRefused: false };
  });
  const started = reversePlans.length - failures.length;
  if (started === 0) {
    const title = origin === 'row' ? '无法反手' : '无法批量反手';
    // One that has begun and stopped at once tells why by itself; its first orders may stand.
    const refused = failures.filter(({ isRefused }) => isRefused);
    const description = nameFailures(refused);
    return {
      isDone: refused.length < failures.length,
      ...(refused.length > 0 && { describe: () => ({ tone: 'error', title, description }) }),
    };
  }
  if (failures.length > 0) {
    const description = `已启动 ${started} 笔，其余失败：\n${nameFailures(failures)}`;
    return { isDone: true, describe: () => ({ tone: 'warning', title: '部分反手任务未启动', description }) };
  }
  const what = origin === 'row' ? `${reversePlans[0]?.instrumentId} ` : `${started} 笔`;
  const description = `${what}将在全部平仓成交后提交反向开仓`;
  const notice = { tone: 'success', title: '反手任务已启动', description, isNews: true } as const;
  return { isDone: true, describe: () => notice };
}

const toReversalInput = (plan: ReversePositionPlan, priceMode: PriceMode) => ({
  instrumentId: plan.instrumentId,
  exchangeId: plan.exchangeId,
  hedgeFlag: plan.hedgeFlag,
  sourceDirection: plan.sourceDirection,
  priceMode,
  expectedPlan: plan,
});
