import type { CtpFeedback, RiskRequest } from '@/bridge';
import type { ProductThresholdConfig } from '@/ctp-trading/records/info-rate';
import type { CtpMarketBatch } from '@/ctp-trading/replica/market-batch';
import type { BankTransferStage } from '@/ctp-trading/requests/bank-transfer';
import type { LoginInput } from '@/ctp-trading/requests/session';
import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import type { GatewaySocket } from '../connection/gateway-socket';
import type { ReversePositionStorage } from '../reversal/task-journal';
import type { AwaitedOrdersStorage } from './awaited-orders';
import type { TransferStorage } from './unsettled-transfers';

export interface GatewayEndpoint {
  readonly host: string;
  readonly port: number;
}

/** A failure for the app's error observation. */
export interface RuntimeError {
  readonly error: string;
  readonly category: string;
  readonly severity: 'error' | 'warning';
  readonly source: string;
  readonly errorKind: 'integration' | 'business';
  readonly domain: 'ctp' | 'trading';
  readonly recoverability: 'user_retryable';
  readonly userImpact: 'blocked' | 'degraded' | 'none';
  readonly safeContext?: object;
}

export interface RuntimeBreadcrumb {
  readonly type: string;
  readonly name: string;
  readonly status: string;
  readonly safeContext: object;
}

/** What the runtime keeps from run to run. */
export interface RuntimeStorage extends ReversePositionStorage, AwaitedOrdersStorage, TransferStorage {
  saveCredentials(credentials: LoginInput): void;
  readThresholdConfig(accountId: string): ProductThresholdConfig;
  saveThresholdConfig(accountId: string, config: ProductThresholdConfig): void;
}

export interface CtpMainRuntimeOptions {
  readonly createSocket: (url: string) => GatewaySocket;
  /** The started gateway. Its token goes to exactly this host and port. */
  readonly gatewayEndpoint?: GatewayEndpoint & { readonly token: string };
  readonly storage: RuntimeStorage;
  readonly logger: TradingLogger;
  readonly publishStatePatch: (patch: TradingStatePatch) => void;
  readonly publishMarketBatch: (batch: CtpMarketBatch) => void;
  readonly publishFeedback: (feedback: CtpFeedback) => void;
  readonly publishBankTransferStage: (stage: BankTransferStage) => void;
  readonly observeError?: (error: RuntimeError) => void;
  readonly addBreadcrumb?: (breadcrumb: RuntimeBreadcrumb) => void;
  /** Asks the window with this id; true to go on. */
  readonly requestRisk: (senderId: number, request: RiskRequest) => Promise<boolean>;
  /** Closes all such questions. */
  readonly withdrawRisks: () => void;
  /** Asked anew for every order. */
  readonly isOrderAckWaitEnabled: () => boolean;
  readonly orderAckTimeoutMs: number;
}
