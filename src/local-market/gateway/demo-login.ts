/** The simulated trading account that every new gateway has; it can log in at every site. */
export const DEMO_TRADING_LOGIN = {
  userId: '88001688',
  password: 'trade-demo',
  /** Bank transfers ask for both. */
  fundPassword: 'fund-demo',
  bankPassword: 'bank-demo',
} as const;
