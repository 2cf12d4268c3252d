import type { SessionHealth, SessionRecords } from '@/ctp-trading/records/session-health';

const RECORD_NAMES: Readonly<Record<SessionRecords, string>> = {
  account: '资金',
  positions: '持仓',
  orders: '委托',
  trades: '成交',
  execOrders: '行权申报',
};

export function outdatedText(records: readonly SessionRecords[]): string {
  return `${records.map((name) => RECORD_NAMES[name]).join('、')}可能不是最新，正在重新查询`;
}

/** All that a trader has to know before he trusts the screen, the gravest first. */
export function healthTexts({ gateway, quotes, outdated }: SessionHealth): string[] {
  return [
    ...(gateway === 'unresponsive' ? ['交易网关没有响应，暂停新委托，撤单仍可发出'] : []),
    ...(quotes === 'silent' ? ['行情已中断，画面上的价格可能已过时'] : []),
    ...(outdated.length > 0 ? [outdatedText(outdated)] : []),
  ];
}
