import type { AwaitedOrders } from '@/ctp-trading/records/awaited-orders';
import {
  type ProductThresholdConfig,
  THRESHOLD_OPERATORS,
  type ThresholdOperator,
} from '@/ctp-trading/records/info-rate';
import type { UnsettledTransfer } from '@/ctp-trading/requests/bank-transfer';
import type { ReversePositionTask } from '@/ctp-trading/requests/reverse-position-task';
import { isRecord } from '@/shared-core/records';

/** What the trading side gets back from a file is what it has written, or nothing. */

type Check = (value: unknown) => boolean;

const recordOf =
  (isEntry: Check): Check =>
  (value) =>
    isRecord(value) && Object.values(value).every(isEntry);

const isThreshold: Check = (value) =>
  isRecord(value) &&
  THRESHOLD_OPERATORS.includes(value.op as ThresholdOperator) &&
  typeof value.threshold === 'number';

export const isProductThresholdConfig = recordOf(recordOf(recordOf(isThreshold))) as (
  value: unknown,
) => value is ProductThresholdConfig;

const isText: Check = (value) => typeof value === 'string';
const isNumber: Check = (value) => typeof value === 'number';
const isLegs: Check = (value) =>
  Array.isArray(value) && value.every((leg) => isRecord(leg) && isRecord(leg.input));

const TASK_FIELDS: Readonly<Record<keyof ReversePositionTask, Check>> = {
  taskId: isText,
  accountId: isText,
  tradingDay: isText,
  instrumentId: isText,
  exchangeId: isText,
  hedgeFlag: isText,
  sourceDirection: isText,
  reverseDirection: isText,
  volume: isNumber,
  priceMode: isText,
  status: isText,
  statusMessage: isText,
  initialLongPosition: isNumber,
  initialShortPosition: isNumber,
  expectedPostCloseLongPosition: isNumber,
  expectedPostCloseShortPosition: isNumber,
  closeFilledVolume: isNumber,
  openFilledVolume: isNumber,
  closeLegs: isLegs,
  openLegs: isLegs,
  isUntold: (value) => value === undefined || typeof value === 'boolean',
  createdAt: isNumber,
  updatedAt: isNumber,
};

export const isReversePositionTask = (value: unknown): value is ReversePositionTask =>
  isRecord(value) && Object.entries(TASK_FIELDS).every(([name, isSound]) => isSound(value[name]));

const isWaitingStop: Check = (value) =>
  isRecord(value) &&
  [value.conditionalId, value.instrumentId, value.side].every(isText) &&
  isNumber(value.volume);

const isUnfilledStop: Check = (value) =>
  isWaitingStop(value) && isRecord(value) && isNumber(value.left) && isText(value.tradingDay);

export const isAwaitedOrdersByAccount = recordOf(
  (value) =>
    isRecord(value) &&
    Array.isArray(value.stops) &&
    value.stops.every(isWaitingStop) &&
    (value.unfilledStops === undefined ||
      (Array.isArray(value.unfilledStops) && value.unfilledStops.every(isUnfilledStop))) &&
    Array.isArray(value.execOrders) &&
    value.execOrders.every(isText),
) as (value: unknown) => value is Record<string, AwaitedOrders>;

export const isUnsettledTransferByAccount = recordOf(
  (value) =>
    isRecord(value) &&
    [value.direction, value.tradingDay].every(isText) &&
    [value.amount, value.sentAt].every(isNumber),
) as (value: unknown) => value is Record<string, UnsettledTransfer>;
