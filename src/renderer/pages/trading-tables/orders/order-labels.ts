import type { OrderStatus } from '@/ctp-trading/vocabulary/order-status';

export const ORDER_STATUS_LABELS: Readonly<Record<OrderStatus, string>> = {
  SUBMITTED: '已提交',
  PART_FILLED: '部分成交',
  FILLED: '全部成交',
  CANCELED: '已撤单',
  UNKNOWN: '未知',
  NOT_ARRIVED: '未到达柜台',
};

export const STATUS_COLORS: Readonly<Record<OrderStatus, string>> = {
  SUBMITTED: 'text-last',
  PART_FILLED: 'text-rv',
  FILLED: 'text-zent-green',
  CANCELED: 'text-muted-foreground',
  UNKNOWN: 'text-muted-foreground',
  NOT_ARRIVED: 'text-muted-foreground',
};
