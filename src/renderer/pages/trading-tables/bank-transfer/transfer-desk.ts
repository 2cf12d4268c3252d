import { createStore } from 'zustand';
import type { BankRequestAck, BankTransferStage } from '@/ctp-trading/requests/bank-transfer';
import type { CtpTradingActions } from '../../../shared/trading/provider/trading-actions';
import {
  BALANCE_RUNNING,
  bankRequestErrorText,
  maskBankAccount,
  TRANSFER_RUNNING,
  TRANSFER_UNANSWERED,
  TRANSFER_UNSETTLED,
} from './bank-texts';
import { sendFollowed } from './send-followed';
import {
  type BankBalance,
  type BankRequestKind,
  CLOSED_TRANSFER,
  isTransferLocked,
  NO_SECRETS,
  selectBank,
  settled,
  type TransferDirection,
  type TransferState,
  underWay,
  viewOf,
  withStatus,
} from './transfer-state';

export type TransferActions = Pick<
  CtpTradingActions,
  | 'queryBankContractBanks'
  | 'queryBankSignedAccounts'
  | 'queryBankTransferSerials'
  | 'depositBankTransfer'
  | 'withdrawBankTransfer'
  | 'queryBankBalance'
  | 'queryBankTransferInflight'
  | 'settleBankTransfer'
>;

interface Surroundings {
  readonly actions: TransferActions;
  readonly listen: (listener: (stage: BankTransferStage) => void) => () => void;
}

const QUERYING_BANKS = '正在查询签约银行，请稍后...';

const messageOf = (error: unknown, fallback: string) => (error as Error | undefined)?.message || fallback;

/** Brings money to the account and back. It works as long as its dialog is open; what comes later is dropped. */
export function createTransferDesk({ actions, listen }: Surroundings) {
  const store = createStore<TransferState>(() => ({ ...CLOSED_TRANSFER, selectedKey: '' }));
  const { getState, setState } = store;
  /** Another one at every opening; 0 while the dialog is closed. */
  let opening = 0;
  let openings = 0;
  let stopListening = () => {};
  /** The request that stages are awaited of; without one, those of any are taken. */
  let awaited = '';
  /** The end of a request may come before the gateway has acknowledged it. */
  const ended = new Set<string>();
  let stageCount = 0;
  let balanceAsked: Pick<BankBalance, 'bankAccount' | 'currencyId'> | null = null;

  const tell = (view: keyof TransferState['statuses'], text: string) =>
    setState((state) => withStatus(state, view, text));

  const noteFailure = (of: keyof TransferState['failures'], hasFailed: boolean) =>
    setState(({ failures }) => ({ failures: { ...failures, [of]: hasFailed } }));

  function takeStage(event: BankTransferStage): void {
    const { reqId, direction, stage } = event;
    if (awaited && awaited !== reqId) return;
    // A balance, told late or to another window, says nothing of a transfer whose end nobody has heard.
    if (direction === 'balance' && getState().lock === 'unanswered') return;
    stageCount += 1;
    if (stage === 'accepted' || stage === 'unknown') {
      awaited = reqId;
      setState((state) => underWay(state, { reqId, direction, stage }));
    } else {
      awaited = '';
      ended.add(reqId);
      setState((state) => settled(state, event, balanceAsked));
    }
  }

  /** What the main process knows of: from before this dialog, from another window, or from before a restart. */
  async function adoptInflight(isCurrent: () => boolean): Promise<boolean> {
    const before = stageCount;
    const inflight = await actions.queryBankTransferInflight();
    if (!isCurrent() || stageCount !== before || inflight.stage === null) return false;
    if (inflight.stage === 'unanswered') {
      setState((state) => ({ lock: 'unanswered', ...withStatus(state, 'transfer', TRANSFER_UNSETTLED) }));
    } else {
      awaited = inflight.reqId;
      setState((state) => underWay(state, inflight));
    }
    return true;
  }

  async function loadBanks(isCurrent: () => boolean): Promise<void> {
    const before = stageCount;
    let isAdopted = false;
    const isQuiet = () => isCurrent() && !isAdopted && stageCount === before;
    try {
      isAdopted = await adoptInflight(isCurrent);
      const banks = await actions.queryBankContractBanks();
      if (!isCurrent()) return;
      const accounts = await actions.queryBankSignedAccounts();
      if (!isCurrent()) return;
      const hasFailed = [banks, accounts].some(({ errorCode, errorMsg }) => errorCode || errorMsg);
      setState({ banks: banks.items, accounts: accounts.items });
      noteFailure('banks', hasFailed);
      // What is said of a transfer stays.
      if (getState().statuses.transfer !== QUERYING_BANKS) return;
      const failed = [accounts, ...(selectBank(getState()).selected ? [] : [banks])].find(
        ({ errorCode, errorMsg }) => errorCode || errorMsg,
      );
      if (failed) tell('transfer', bankRequestErrorText(failed.errorCode, failed.errorMsg));
      else tell('transfer', selectBank(getState()).selected ? '' : '没有可用的签约银行');
    } catch (error) {
      if (isCurrent()) noteFailure('banks', true);
      if (isQuiet()) tell('transfer', messageOf(error, '查询签约银行失败'));
    } finally {
      if (isCurrent()) setState({ isQuerying: false });
    }
  }

  /** Nothing more will be heard of it; what has become of it the user alone can tell from the list of transfers. */
  async function isLeftToUser(lock: TransferState['lock']): Promise<boolean> {
    if (lock !== 'unknown') return lock === 'unanswered';
    const { stage } = await actions.queryBankTransferInflight();
    return stage === null || stage === 'unanswered';
  }

  /** A refusal carries a code. Without one nobody has answered, and the money may have moved. */
  async function finish(kind: BankRequestKind, ack: BankRequestAck, isCurrent: () => boolean): Promise<void> {
    const { success, reqId, errorCode, errorMessage } = ack;
    const isTransfer = kind !== 'balance';
    if (!isCurrent()) return;
    if (success) {
      if (!ended.has(reqId)) awaited = reqId;
      return;
    }
    // Told by the stages already, whatever has become of the acknowledgement.
    if (ended.has(reqId) || awaited === reqId) return;
    if (isTransfer && !errorCode) {
      setState((state) => ({
        isSubmitting: false,
        lock: 'unanswered',
        ...withStatus(state, 'transfer', TRANSFER_UNANSWERED),
      }));
      return;
    }
    const before = stageCount;
    setState({ isSubmitting: false });
    if (errorCode === 'TRANSFER_IN_PROGRESS') await adoptInflight(isCurrent);
    if (isCurrent() && stageCount === before) {
      tell(viewOf(kind), bankRequestErrorText(errorCode, errorMessage));
    }
  }

  async function ask(
    kind: BankRequestKind,
    running: string,
    send: (request: Parameters<TransferActions['queryBankBalance']>[0]) => Promise<BankRequestAck>,
  ): Promise<void> {
    const { selected } = selectBank(getState());
    if (!opening || !selected || isTransferLocked(getState())) return;
    const current = opening;
    const isCurrent = () => opening === current;
    const { currencyId, secrets } = getState();
    const { bankId, bankAccount } = selected;
    awaited = '';
    if (kind === 'balance') balanceAsked = { bankAccount, currencyId };
    setState((state) => ({
      isSubmitting: true,
      secrets: { ...state.secrets, [kind]: NO_SECRETS },
      ...withStatus(state, viewOf(kind), running),
      ...(kind === 'balance' && { balance: null }),
    }));
    try {
      await finish(kind, await send({ bankId, bankAccount, currencyId, ...secrets[kind] }), isCurrent);
    } catch (error) {
      // The main process has not sent it.
      if (!isCurrent()) return;
      setState({ isSubmitting: false });
      tell(viewOf(kind), messageOf(error, kind === 'balance' ? '查询失败' : '转账失败'));
    }
  }

  return {
    store,

    open(): void {
      openings += 1;
      opening = openings;
      const current = opening;
      setState((state) => ({
        isQuerying: true,
        ...withStatus(state, 'transfer', QUERYING_BANKS),
      }));
      stopListening = listen(takeStage);
      void loadBanks(() => opening === current);
    },

    /** The session is interrupted: passwords are not kept for another one. */
    pause(): void {
      setState({ secrets: CLOSED_TRANSFER.secrets });
    },

    /** What the bank was at work on in the former session is not heard of in this one. */
    resume(): void {
      const current = opening;
      if (!current) return;
      awaited = '';
      setState(({ lock }) => ({ isQuerying: true, lock: lock === 'unanswered' ? lock : null }));
      void loadBanks(() => opening === current);
    },

    close(): void {
      opening = 0;
      stopListening();
      awaited = '';
      ended.clear();
      balanceAsked = null;
      setState(CLOSED_TRANSFER);
    },

    async transfer(direction: TransferDirection): Promise<void> {
      // The field tells of every key: what it shows has two decimals.
      const amount = Math.round(getState().amounts[direction] * 100) / 100;
      if (!(amount > 0)) return;
      const send = direction === 'deposit' ? actions.depositBankTransfer : actions.withdrawBankTransfer;
      const current = opening;
      const followed = { direction, listen, isSeen: () => opening === current };
      await ask(direction, TRANSFER_RUNNING, (request) =>
        sendFollowed(followed, () => send({ ...request, amount })),
      );
    },

    queryBalance: () => ask('balance', BALANCE_RUNNING, actions.queryBankBalance),

    async refreshSerials(): Promise<void> {
      if (!opening || getState().isLoadingSerials) return;
      const current = opening;
      const { lock } = getState();
      setState({ isLoadingSerials: true });
      try {
        const { items, errorCode, errorMsg } = await actions.queryBankTransferSerials('');
        if (opening !== current) return;
        const serials = items.map((serial) => ({
          ...serial,
          bankAccount: maskBankAccount(serial.bankAccount),
        }));
        const isFailed = Boolean(errorCode || errorMsg);
        if (!isFailed || serials.length > 0) setState({ serials });
        noteFailure('serials', isFailed);
        tell('serials', isFailed ? bankRequestErrorText(errorCode, errorMsg) : '');
        // Now the user sees what has become of it.
        if (!isFailed && (await isLeftToUser(lock)) && opening === current && getState().lock === lock) {
          actions.settleBankTransfer();
          setState((state) => ({ lock: null, ...withStatus(state, 'transfer', '') }));
        }
      } catch (error) {
        if (opening !== current) return;
        noteFailure('serials', true);
        tell('serials', messageOf(error, '查询转账明细失败'));
      } finally {
        if (opening === current) setState({ isLoadingSerials: false });
      }
    },
  };
}

export type TransferDesk = ReturnType<typeof createTransferDesk>;
