import type { BankBalanceInput, BankTransferInput } from '@/ctp-trading/requests/bank-transfer';
import type {
  CancelOrderInput,
  ReplaceCloseOrdersInput,
  RepriceOrderInput,
} from '@/ctp-trading/requests/change-order';
import type {
  ConditionalOrderChange,
  ConditionalOrderInput,
  ConditionalOrderRef,
  ConditionalOrderSwitch,
} from '@/ctp-trading/requests/conditional-order';
import type { CancelExecOrderInput, PlaceExecOrderInput } from '@/ctp-trading/requests/exec-order';
import type { StartReversePositionInput } from '@/ctp-trading/requests/reverse-position';
import type { SaveThresholdsInput } from '@/ctp-trading/requests/thresholds';
import { invoke, send } from './ctp-bridge';

export type CtpCommandTransport = ReturnType<typeof createCtpElectronCommandTransport>;

/** Settlement, money, sites, passwords, and every change of an order that stands. */
export function createCtpElectronCommandTransport() {
  return {
    confirmSettlement: () => send({ type: 'confirm-settlement' }),
    cancelSettlement: () => send({ type: 'cancel-settlement' }),
    querySites: () => send({ type: 'query-sites' }),
    probeSites: (siteIds: readonly string[]) => invoke({ type: 'probe-sites', siteIds: [...siteIds] }),
    changePassword: (userId: string, oldPassword: string, newPassword: string, siteId: string) =>
      send({ type: 'change-password', userId, oldPassword, newPassword, siteId }),

    queryAccountDetail: () => invoke({ type: 'query-account-detail' }),
    querySettlementHistory: (mode: string, value: string) =>
      invoke({ type: 'query-settlement-history', mode, value }),
    queryBankContractBanks: () => invoke({ type: 'query-bank-contract-banks' }),
    queryBankSignedAccounts: () => invoke({ type: 'query-bank-signed-accounts' }),
    queryBankTransferSerials: (currencyId: string) =>
      invoke({ type: 'query-bank-transfer-serials', currencyId }),
    depositBankTransfer: (input: BankTransferInput) => invoke({ type: 'bank-transfer-deposit', input }),
    withdrawBankTransfer: (input: BankTransferInput) => invoke({ type: 'bank-transfer-withdraw', input }),
    queryBankBalance: (input: BankBalanceInput) => invoke({ type: 'query-bank-balance', input }),
    queryBankTransferInflight: () => invoke({ type: 'query-bank-transfer-inflight' }),
    settleBankTransfer: () => send({ type: 'settle-bank-transfer' }),

    checkOrderAhead: (instrumentId: string) => send({ type: 'check-order-ahead', instrumentId }),
    cancelOrder: (input: CancelOrderInput) => invoke({ type: 'cancel-order', input }),
    repriceOrder: (input: RepriceOrderInput) => invoke({ type: 'reprice-order', input }),
    replaceCloseOrders: (input: ReplaceCloseOrdersInput) => invoke({ type: 'replace-close-orders', input }),
    cancelAllOrders: () => send({ type: 'cancel-all-orders' }),
    startReversePosition: (input: StartReversePositionInput) =>
      invoke({ type: 'start-reverse-position', input }),

    placeExecOrder: (input: PlaceExecOrderInput) => invoke({ type: 'place-exec-order', input }),
    cancelExecOrder: (input: CancelExecOrderInput) => invoke({ type: 'cancel-exec-order', input }),

    createConditionalOrder: (input: ConditionalOrderInput) =>
      invoke({ type: 'create-conditional-order', input }),
    updateConditionalOrder: (input: ConditionalOrderChange) =>
      invoke({ type: 'update-conditional-order', input }),
    cancelConditionalOrder: (input: ConditionalOrderRef) =>
      invoke({ type: 'cancel-conditional-order', input }),
    setConditionalOrderEnabled: (input: ConditionalOrderSwitch) =>
      invoke({ type: 'set-conditional-order-enabled', input }),
    deleteConditionalOrder: (input: ConditionalOrderRef) =>
      invoke({ type: 'delete-conditional-order', input }),
    deleteAllConditionalOrders: () => invoke({ type: 'delete-all-conditional-orders' }),
    cancelAllConditionalOrders: () => invoke({ type: 'cancel-all-conditional-orders' }),
    refreshConditionalOrders: () => send({ type: 'refresh-conditional-orders' }),

    queryThresholdRules: () => send({ type: 'query-threshold-rules' }),
    saveInfoRateThresholds: (input: SaveThresholdsInput) =>
      invoke({ type: 'save-info-rate-thresholds', input }),
  };
}
