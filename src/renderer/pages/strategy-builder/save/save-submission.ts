/*
 * Sends a strategy to be saved and turns the outcome into a receipt. The owner is checked before
 * and after onBeforeSave, then the request goes out, and the callbacks hear of the result one
 * after another. A callback that fails after that is noted in callbackErrors and leaves the
 * receipt as it was.
 */
import { ApiError, isFateUnknown } from '@/http/client/api-error';
import type { TradeRecord } from '@/http/trades/trades-contract';
import type { SaveTradeSpec } from '@/strategy-core/records/order-items';
import type { SaveBehavior, SaveReceipt, SaveSubmission } from './save-behavior';

interface SaveInput {
  userId: number;
  name: string;
  spec: SaveTradeSpec;
  behavior: SaveBehavior;
  /** Whether the user and the page are still those that asked for it. */
  isCurrent: () => boolean;
  save: (submission: SaveSubmission) => Promise<TradeRecord>;
  onReceipt?: (receipt: SaveReceipt) => void;
}

interface SaveResult {
  receipt: SaveReceipt;
  /** What went wrong after the fate of the trade was known. */
  callbackErrors: string[];
}

const messageOf = (error: unknown, otherwise: string): string =>
  error instanceof Error && error.message.trim() !== '' ? error.message : otherwise;

const NO_REASON = '保存请求失败';
const NO_ANSWER = [NO_REASON, '网络请求失败', '请求超时'];

/** Only a refusal of the service says that nothing was saved. */
export function classifySaveThrow(error: unknown): { status: 'unknown' | 'failed'; error: string } {
  const message = messageOf(error, NO_REASON);
  // A refusal such as 名称已存在 counts as failed. An ApiError whose fate is unknown, one with a
  // message from NO_ANSWER, or a thrown value that is no ApiError counts as unknown.
  if (error instanceof ApiError && !isFateUnknown(error) && !NO_ANSWER.includes(message)) {
    return { status: 'failed', error: message };
  }
  const text = NO_ANSWER.includes(message)
    ? '保存请求未确认结果，请先核对已保存组合；系统不会自动重发。'
    : `${message}。请先核对已保存组合；结果未确认前请勿重复提交。`;
  return { status: 'unknown', error: text };
}

/** Saves one strategy at a time, each once: nothing is ever sent again by itself. */
export function createStrategySaveSubmissionController() {
  let isPending = false;
  return {
    isPending: () => isPending,
    /** Nothing while another one is under way. */
    async submit(input: SaveInput): Promise<SaveResult | undefined> {
      if (isPending) return undefined;
      // Set before the first await, so a second call in the same tick is turned away. It stays set
      // until the callbacks have finished too.
      isPending = true;
      try {
        return await submitOnce(input);
      } finally {
        isPending = false;
      }
    },
  };
}

async function submitOnce({ isCurrent, ...input }: SaveInput): Promise<SaveResult> {
  const behavior = { ...input.behavior };
  // The spec is cloned because freezing reaches only the outer object; later edits by the caller
  // can't change what is sent.
  const submission: SaveSubmission = Object.freeze({
    id: crypto.randomUUID(),
    userId: input.userId,
    contextKey: behavior.contextKey,
    name: input.name,
    spec: structuredClone(input.spec),
    startedAt: new Date().toISOString(),
  });
  const callbackErrors: string[] = [];
  const report = async (step: () => unknown, failure: string) => {
    // A report to a user or page that has changed is dropped without counting as an error.
    if (!isCurrent()) return;
    try {
      await step();
    } catch {
      callbackErrors.push(failure);
    }
  };

  try {
    requireCurrent(isCurrent);
    await behavior.onBeforeSave?.(submission.spec, submission.name, submission);
    // The user or the page may have changed while onBeforeSave was awaited.
    requireCurrent(isCurrent);
  } catch (error) {
    const text = messageOf(error, '保存前校验失败，未发送请求。');
    const receipt: SaveReceipt = { submission, status: 'not-submitted', error: text };
    await report(() => behavior.onSaveSettled?.(receipt), '未发送状态未能登记。');
    return { receipt, callbackErrors };
  }

  const receipt = await input.save(submission).then(
    (trade): SaveReceipt => ({ submission, status: 'saved', trade }),
    (error): SaveReceipt => ({ submission, ...classifySaveThrow(error) }),
  );
  // Comes before the page's own callbacks, so a slow one doesn't hold up the form.
  await report(() => input.onReceipt?.(receipt), '保存回执显示未能更新。');
  await report(() => behavior.onSaveSettled?.(receipt), '保存回执未能关联。');
  if (receipt.status === 'saved') await report(() => behavior.onSaved?.(receipt.trade), '保存完成回调失败。');
  return { receipt, callbackErrors };
}

function requireCurrent(isCurrent: () => boolean): void {
  if (!isCurrent()) throw new Error('保存身份或方案已变化，未发送请求。');
}
