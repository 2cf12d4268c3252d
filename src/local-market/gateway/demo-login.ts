export interface TradingLogin {
  readonly userId: string;
  readonly investorName: string;
  readonly password: string;
  /** Bank transfers ask for both. */
  readonly fundPassword: string;
  readonly bankPassword: string;
}

/** The simulated trading account that every new gateway has; it can log in at every site. */
export const DEMO_TRADING_LOGIN: TradingLogin = {
  userId: '88001688',
  investorName: '演示账户',
  password: 'trade-demo',
  fundPassword: 'fund-demo',
  bankPassword: 'bank-demo',
};

/** One that has not traded yet. */
export const NEW_TRADING_LOGIN: TradingLogin = {
  ...DEMO_TRADING_LOGIN,
  userId: '88001699',
  investorName: '新开账户',
};
