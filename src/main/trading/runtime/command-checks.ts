import { z } from 'zod';
import {
  INFO_RATE_INDICATORS,
  type IndicatorThresholds,
  type InfoRateIndicator,
  THRESHOLD_OPERATORS,
} from '@/ctp-trading/records/info-rate';
import type { BankBalanceInput } from '@/ctp-trading/requests/bank-transfer';
import type { LoginInput } from '@/ctp-trading/requests/session';
import type { TradingCommand } from '@/ctp-trading/requests/trading-command';
import { type FieldChecks, flag, name, number, price, record, text } from './command-fields';
import * as order from './order-checks';

type CommandType = TradingCommand['type'];
type CommandChecks = {
  readonly [Type in CommandType]: FieldChecks<Omit<Extract<TradingCommand, { type: Type }>, 'type'>>;
};

const bankAccount: FieldChecks<BankBalanceInput> = {
  bankId: text,
  bankAccount: text,
  currencyId: text,
  fundPassword: text,
  bankPassword: text,
};
const transfer = { input: record({ ...bankAccount, amount: price }) };

const indicator = z.enum(Object.keys(INFO_RATE_INDICATORS) as [InfoRateIndicator]);
const threshold = { op: z.enum(THRESHOLD_OPERATORS), threshold: number };
const thresholds: z.ZodType<IndicatorThresholds> = z.partialRecord(indicator, record(threshold));

const login: FieldChecks<LoginInput> = {
  userId: name,
  password: text,
  siteId: name,
  startMd: flag.optional(),
};
const conditionalOrder = { input: record({ conditionalId: text }) };
const owner = { ownerId: name };
const batch = { batchId: name };

/** What a command of each kind holds. The windows are not trusted: a page that has gone wrong must not trade. */
const COMMAND_CHECKS: CommandChecks = {
  connect: { host: name, port: z.int().min(1).max(65_535), relogin: flag.optional() },
  'query-sites': {},
  'probe-sites': { siteIds: z.array(text) },
  login,
  'change-password': { userId: name, siteId: text, oldPassword: text, newPassword: text },
  logout: {},
  'confirm-settlement': {},
  'cancel-settlement': {},
  'query-settlement-history': { mode: text, value: text },

  'query-account-detail': {},
  'query-bank-contract-banks': {},
  'query-bank-signed-accounts': {},
  'query-bank-transfer-serials': { currencyId: text },
  'bank-transfer-deposit': transfer,
  'bank-transfer-withdraw': transfer,
  'query-bank-balance': { input: record(bankAccount) },
  'query-bank-transfer-inflight': {},

  'place-order': { input: order.placeOrder },
  'place-orders': { inputs: z.array(order.placeOrder).min(1) },
  'check-order-ahead': { instrumentId: name },
  'cancel-order': { input: order.cancelOrder },
  'reprice-order': { input: order.reprice },
  'replace-close-orders': { input: order.replace },
  'cancel-all-orders': {},
  'begin-strategy-batch': batch,
  'end-strategy-batch': batch,
  'start-reverse-position': { input: order.reversal },
  'query-order-margin-preview': { inputs: z.array(order.marginLeg) },

  'create-conditional-order': { input: record(order.conditionalOrder) },
  'update-conditional-order': { input: record({ ...order.conditionalOrder, conditionalId: text }) },
  'cancel-conditional-order': conditionalOrder,
  'set-conditional-order-enabled': { input: record({ conditionalId: text, enabled: flag }) },
  'delete-conditional-order': conditionalOrder,
  'delete-all-conditional-orders': {},
  'cancel-all-conditional-orders': {},
  'refresh-conditional-orders': {},

  'place-exec-order': { input: order.execOrder },
  'cancel-exec-order': { input: order.cancelExecOrder },

  'settle-bank-transfer': {},
  'refresh-account': {},
  'refresh-positions': {},
  'refresh-orders': {},
  'refresh-exec-orders': {},
  'refresh-trades': {},
  'refresh-instruments': {},
  'query-broker-trading-params': {},
  'query-threshold-rules': {},
  'save-info-rate-thresholds': {
    input: record({
      set: z.array(record({ instrumentId: name, indicator, ...threshold })),
      remove: z.array(record({ instrumentId: name, indicator })),
      templateConfig: z.record(text, z.record(text, thresholds)).optional(),
    }),
  },

  'sync-market-owner': { ...owner, symbols: z.array(text) },
  'acquire-account-refresh': owner,
  'release-account-refresh': owner,
};

const SCHEMAS = new Map(
  Object.entries(COMMAND_CHECKS).map(([type, checks]) => [
    type,
    z.object({ type: z.literal(type), ...checks }),
  ]),
);

/** The fields that users know, in their words. */
const FIELD_NAMES: Readonly<Record<string, string>> = {
  instrumentId: '合约',
  exchangeId: '交易所',
  direction: '买卖方向',
  side: '买卖方向',
  offset: '开平',
  volume: '数量',
  price: '价格',
  priceType: '价格类型',
  timeInForce: '有效期',
  amount: '金额',
  threshold: '阈值',
  userId: '账号',
  siteId: '交易站点',
};

/** The command with the fields that it may have, each of its own kind; fails with the name of one that is not. */
export function checkCommand(command: TradingCommand): TradingCommand {
  const schema = SCHEMAS.get(command?.type);
  if (!schema) throw new Error(`未知 CTP 命令: ${command?.type ?? 'unknown'}`);
  const checked = schema.safeParse(command);
  if (checked.success) return checked.data as TradingCommand;
  const path = checked.error.issues[0]!.path.map(String);
  const name = FIELD_NAMES[path.at(-1)!];
  // Only a page that has gone wrong sends such a command: whoever reports it can name the place.
  throw new Error(`指令未执行：${name ? `${name}无效` : `程序数据有误（${path.join('.')}）`}`);
}
