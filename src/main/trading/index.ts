export { createTradingHost } from './trading-host';
