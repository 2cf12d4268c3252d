/** The columns of the three tables that share the orders widget, as its menu lists them. */

export const ORDERS_CUSTOMIZE_COLUMN_ITEMS = [
  { id: 'orderSysId', label: '报单编号' },
  { id: 'exchange', label: '交易所' },
  { id: 'instrument', label: '合约' },
  { id: 'direction', label: '买卖' },
  { id: 'offset', label: '开平' },
  { id: 'hedge', label: '投保' },
  { id: 'price', label: '报单价格' },
  { id: 'volume', label: '手数' },
  { id: 'volumeTraded', label: '已成交' },
  { id: 'avgPrice', label: '成交均价' },
  { id: 'status', label: '状态' },
  { id: 'statusMsg', label: '详细状态' },
  { id: 'time', label: '报单时间' },
] as const;

export type OrderColumnId = (typeof ORDERS_CUSTOMIZE_COLUMN_ITEMS)[number]['id'];

export const EXEC_ORDER_CUSTOMIZE_COLUMN_ITEMS = [
  { id: 'execOrderSysId', label: '宣告编号' },
  { id: 'exchangeId', label: '交易所' },
  { id: 'instrumentId', label: '合约代码' },
  { id: 'actionType', label: '执行类型' },
  { id: 'reservePositionFlag', label: '是否保留头寸' },
  { id: 'posiDirection', label: '保留头寸申请的持仓方向' },
  { id: 'offset', label: '开平' },
  { id: 'hedgeFlag', label: '类型' },
  { id: 'closeFlag', label: '是否自动平仓' },
  { id: 'execResult', label: '执行结果' },
  { id: 'statusMsg', label: '详细状态' },
  { id: 'volume', label: '行权手数' },
  { id: 'insertDate', label: '报单日期' },
  { id: 'insertTime', label: '报单时间' },
  { id: 'cancelTime', label: '撤单时间' },
] as const;

export const CONDITIONAL_ORDER_CUSTOMIZE_COLUMN_ITEMS = [
  { id: 'instrument', label: '合约' },
  { id: 'type', label: '类型' },
  { id: 'status', label: '状态' },
  { id: 'trigger', label: '触发条件' },
  { id: 'lastPrice', label: '最新价' },
  { id: 'direction', label: '买卖' },
  { id: 'offset', label: '开平' },
  { id: 'hedge', label: '投保' },
  { id: 'price', label: '报单价格' },
  { id: 'volume', label: '手数' },
  { id: 'timeInForce', label: '触发后的时态' },
  { id: 'createdAt', label: '预埋时间' },
  { id: 'orderSysId', label: '真实委托编号' },
  { id: 'statusMsg', label: '详细状态' },
] as const;
