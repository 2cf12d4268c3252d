/*
 * Holds the save form and follows it through to its result. openDialog copies the strategy into a
 * form, the model's handlers edit its drafts, and submit hands the merged spec to the controller,
 * whose receipt becomes a saved record or a notice. A form belongs to the user and contextKey it
 * was opened with. When either changes, the state is cleared during render, and isCurrent keeps
 * late answers from touching the new owner's screen.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { toast } from '@/components/toast/toast';
import { tradeApi } from '@/http/trades/trade-api';
import { tradeInvalidation } from '@/http/trades/trade-mutations';
import type { TradeRecord } from '@/http/trades/trades-contract';
import { type Currency, YUAN } from '@/shared-core/format/currency';
import { PriceFormat } from '@/strategy-core/format/price-format';
import type { SaveTradeSpec } from '@/strategy-core/records/order-items';
import { type AuthState, useAuthStore } from '../../../ground/session/auth-store';
import type { SaveBehavior, SaveSubmission } from './save-behavior';
import {
  buildSaveTradeLegViews,
  createDrafts,
  type ItemDraft,
  mergeDrafts,
  stepQuantity,
  typeQuantity,
  validateSaveTradeForm,
} from './save-form';
import { createStrategySaveSubmissionController } from './save-submission';

interface Inputs {
  getSaveTradeSpec: () => SaveTradeSpec | undefined;
  getStrategyName: () => string;
  saveBehavior: SaveBehavior;
  currency?: Currency;
}

/** What is being saved, for whom. */
interface Form {
  userId: number;
  contextKey: string | undefined;
  spec: SaveTradeSpec;
  name: string;
  drafts: readonly ItemDraft[];
}

const FAILURES = { unknown: '保存结果待核对', failed: '保存失败', 'not-submitted': '未发送保存' };

/**
 * A user left in the store without being authenticated counts as nobody.
 */
const signedInUser = ({ isAuthenticated, user }: AuthState) => (isAuthenticated ? user?.id : undefined);

/** The saving of the strategy on the screen: its form, and what became of it. */
export function useSaveTradeDialog({
  getSaveTradeSpec,
  getStrategyName,
  saveBehavior,
  currency = YUAN,
}: Inputs) {
  const { contextKey, quantityEditMode = 'clamp' } = saveBehavior;
  const userId = useAuthStore(signedInUser);
  const client = useQueryClient();
  // Created once per mounted component, so its pending flag survives renders.
  const [controller] = useState(createStrategySaveSubmissionController);
  const [form, setForm] = useState<Form>();
  const [pending, setPending] = useState(false);
  const [notice, setNotice] = useState('');
  const [savedTradeRecord, setSavedTradeRecord] = useState<TradeRecord>();

  /** Nothing once the page has gone. */
  const place = useRef<Pick<Form, 'contextKey'>>(undefined);
  useEffect(() => {
    // The key is wrapped in an object because it may itself be undefined: a page without a key
    // must differ from a page that has gone.
    place.current = { contextKey };
    return () => {
      place.current = undefined;
    };
  }, [contextKey]);
  // Reads the ref and the store at the moment of the call. The values of the render would be out
  // of date in a callback that runs after an await.
  const isCurrent = (owner: Pick<Form, 'userId' | 'contextKey'>) =>
    place.current !== undefined &&
    place.current.contextKey === owner.contextKey &&
    signedInUser(useAuthStore.getState()) === owner.userId;

  // Another user, or another strategy, begins anew.
  const [owner, setOwner] = useState({ userId, contextKey });
  // Setting state while rendering makes React render again before it shows anything, so the old
  // owner's form doesn't appear for the new one. Pending is left alone, as the submission under
  // way clears it when it ends.
  if (owner.userId !== userId || owner.contextKey !== contextKey) {
    setOwner({ userId, contextKey });
    setForm(undefined);
    setNotice('');
    setSavedTradeRecord(undefined);
  }

  const problem = form && validateSaveTradeForm(form.name, form.drafts);
  // Works from the last state, so two edits before a render both take effect.
  const changeDraft = (index: number, change: (draft: ItemDraft) => ItemDraft) =>
    setForm(
      (last) =>
        last && { ...last, drafts: last.drafts.map((draft, at) => (at === index ? change(draft) : draft)) },
    );

  async function submit(sent: Form): Promise<void> {
    setPending(true);
    setNotice('');
    // The whole form is passed as it was when submitted; its user and key also serve as the owner
    // that isCurrent checks.
    const result = await controller.submit({
      userId: sent.userId,
      name: sent.name,
      spec: mergeDrafts(sent.spec, sent.drafts),
      behavior: saveBehavior,
      isCurrent: () => isCurrent(sent),
      save: (submission) => tradeApi.save(toNewTrade(submission, saveBehavior)),
      onReceipt(receipt) {
        if (receipt.status !== 'saved') return;
        setForm(undefined);
        setSavedTradeRecord(receipt.trade);
        // Not awaited: a failed refresh of the list changes the notice, not the result of the
        // save.
        tradeInvalidation.savedTrade(client, sent.userId).catch(() => {
          if (isCurrent(sent)) setNotice(`已保存（${receipt.trade.code}），列表刷新待恢复。`);
        });
      },
    });
    // Comes before the owner check, or a change of user during the save would leave the button
    // disabled.
    setPending(false);
    if (!result || !isCurrent(sent)) return;
    const { receipt, callbackErrors } = result;
    if (receipt.status === 'saved') {
      // The trade exists although a callback failed, so the notice gives its code and warns
      // against saving it again.
      if (callbackErrors.length > 0) {
        setNotice(`已保存（${receipt.trade.code}），账户关联待恢复。请勿重复保存。`);
      }
      return;
    }
    setNotice(receipt.error);
    toast.error(FAILURES[receipt.status], { description: receipt.error });
    // To save it again at once could save it twice.
    if (receipt.status === 'unknown') setForm(undefined);
  }

  return {
    pending,
    notice,
    savedTradeRecord,
    closeSuccess: () => setSavedTradeRecord(undefined),
    openDialog(): void {
      const spec = getSaveTradeSpec();
      if (pending || userId === undefined || !spec) return;
      // A copy, so that changes to the strategy behind the open dialog don't reach the form.
      const copy = structuredClone(spec);
      setForm({ userId, contextKey, spec: copy, name: getStrategyName(), drafts: createDrafts(copy) });
    },
    model: form && {
      name: form.name,
      legs: buildSaveTradeLegViews(form.spec.strategy.items, form.drafts, currency),
      problem,
      pending,
      submitLabel: quantityEditMode === 'clamp' ? '模拟下单' : '保存组合',
      quantityMaxLength: quantityEditMode === 'clamp' ? 4 : undefined,
      onClose: () => {
        // A pending form stays until its outcome is known; a refusal then leaves it open to be
        // corrected.
        if (!pending) setForm(undefined);
      },
      onNameChange: (name: string) => setForm({ ...form, name }),
      onPriceChange(index: number, text: string) {
        // Text without a digit, such as an emptied field or a lone minus, leaves the last price in
        // the draft.
        const basis = /\d/.test(text) ? PriceFormat.parseFloat(text) : Number.NaN;
        if (Number.isFinite(basis)) changeDraft(index, (draft) => ({ ...draft, basis }));
      },
      onQuantityChange: (index: number, text: string) =>
        changeDraft(index, (draft) => typeQuantity(draft, text, quantityEditMode)),
      onQuantityStep: (index: number, delta: -1 | 1) =>
        changeDraft(index, (draft) => stepQuantity(draft, delta, quantityEditMode)),
      onSubmit() {
        // The controller is asked as well as the state, because its flag changes at once while
        // pending waits for a render.
        if (problem === undefined && !controller.isPending() && isCurrent(form)) void submit(form);
      },
    },
  };
}

export type SaveTradeModel = NonNullable<ReturnType<typeof useSaveTradeDialog>['model']>;

/**
 * The spec is spread first, so the name and user of the submission win over fields of the same
 * name in it.
 */
const toNewTrade = ({ spec, name, userId }: SaveSubmission, behavior: SaveBehavior) => ({
  ...spec,
  name,
  description: behavior.tradeDescription ?? '',
  group: behavior.tradeGroup ?? 'all',
  isCustomName: true,
  overwrite: false,
  isPublic: false,
  userId,
});
