import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { AwaitedOrders } from '@/ctp-trading/records/awaited-orders';
import type { ProductThresholdConfig } from '@/ctp-trading/records/info-rate';
import type { UnsettledTransfer } from '@/ctp-trading/requests/bank-transfer';
import type { ReversePositionTask } from '@/ctp-trading/requests/reverse-position-task';
import type { LoginInput } from '@/ctp-trading/requests/session';
import { readJsonFile, replaceFile } from '../storage/files';
import type { ReportLoss } from '../storage/loss-report';
import type { SettingsStore } from '../storage/settings-store';
import {
  isAwaitedOrdersByAccount,
  isReversePositionTask,
  isUnsettledTransferByAccount,
} from '../storage/stored-records';

/** What the trading runtime keeps from run to run. */
export interface CtpMainStorage {
  /** The password is not kept. */
  saveCredentials(credentials: LoginInput): void;
  readThresholdConfig(accountId: string): ProductThresholdConfig;
  saveThresholdConfig(accountId: string, config: ProductThresholdConfig): void;
  readReversePositionTasks(): ReversePositionTask[];
  /** Fails when the journal could not be written; it then holds what it held before. */
  saveReversePositionTasks(tasks: readonly ReversePositionTask[]): void;
  readAwaitedOrders(account: string): AwaitedOrders;
  saveAwaitedOrders(account: string, orders: AwaitedOrders): void;
  readUnsettledTransfer(account: string): UnsettledTransfer | undefined;
  saveUnsettledTransfer(account: string, transfer: UnsettledTransfer | undefined): void;
}

interface StorageOptions {
  readonly userDataDir: string;
  readonly settings: SettingsStore;
  readonly rememberAccount: (login: Omit<LoginInput, 'password'>) => void;
  readonly reportLoss: ReportLoss;
}

export function createCtpMainStorage({
  userDataDir,
  settings,
  rememberAccount,
  reportLoss,
}: StorageOptions): CtpMainStorage {
  const journal = join(userDataDir, 'ctp-reverse-position-tasks.json');
  const awaitedFile = join(userDataDir, 'ctp-awaited-orders.json');
  let awaited: Readonly<Record<string, AwaitedOrders>> | undefined;
  const readAwaited = () => {
    const stored = awaited ?? readJsonFile(awaitedFile);
    awaited = isAwaitedOrdersByAccount(stored) ? stored : {};
    return awaited;
  };
  const transferFile = join(userDataDir, 'ctp-unsettled-transfers.json');
  let transfers: Readonly<Record<string, UnsettledTransfer>> | undefined;
  const readTransfers = () => {
    const stored = transfers ?? readJsonFile(transferFile);
    transfers = isUnsettledTransferByAccount(stored) ? stored : {};
    return transfers;
  };
  return {
    saveCredentials: ({ password: _, ...login }) => rememberAccount(login),
    readThresholdConfig: settings.readCtpThresholdConfig,
    saveThresholdConfig: settings.writeCtpThresholdConfig,
    readReversePositionTasks() {
      const stored = readJsonFile(journal);
      const tasks = Array.isArray(stored) ? stored.filter(isReversePositionTask) : [];
      const isSound = Array.isArray(stored) && tasks.length === stored.length;
      if (!isSound && existsSync(journal)) {
        const lost = '反手任务记录已损坏：上次若有反手未完成，请核对持仓和委托。';
        reportLoss(journal, lost, JSON.stringify(tasks));
      }
      return tasks;
    },
    saveReversePositionTasks: (tasks) => replaceFile(journal, JSON.stringify(tasks)),
    readAwaitedOrders: (account) => readAwaited()[account] ?? { stops: [], execOrders: [] },
    saveAwaitedOrders(account, orders) {
      awaited = { ...readAwaited(), [account]: orders };
      replaceFile(awaitedFile, JSON.stringify(awaited));
    },
    readUnsettledTransfer: (account) => readTransfers()[account],
    saveUnsettledTransfer(account, transfer) {
      const { [account]: _, ...others } = readTransfers();
      transfers = transfer ? { ...others, [account]: transfer } : others;
      replaceFile(transferFile, JSON.stringify(transfers));
    },
  };
}
