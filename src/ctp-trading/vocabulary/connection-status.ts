/** Status lines about the trading and market-data fronts; compared as texts. */
export const CTP_CONNECTION_STATUS_MESSAGE = {
  traderDown: '交易前置已断开',
  marketDown: '行情前置已断开',
  traderAndMarketDown: '交易和行情前置均已断开',
  traderRecovered: '交易前置已恢复连接',
  marketRecovered: '行情前置已恢复连接',
  connectionRecovered: '连接已恢复',
} as const;

/** The status line to show once the trading session is usable again. */
export function recoveredConnectionStatusMessage(current: string): string {
  const texts = CTP_CONNECTION_STATUS_MESSAGE;
  if (current === texts.traderRecovered) return current;
  return current === texts.marketDown ? texts.marketRecovered : texts.connectionRecovered;
}
