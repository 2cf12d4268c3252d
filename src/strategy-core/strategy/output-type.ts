/** What a strategy's theoretical value can be measured in. */
export const OutputType = {
  ProfitLoss: 0,
  PercentProfitLoss: 1,
  /** The price of one unit of the strategy, without contract multipliers. */
  ContractValue: 2,
  PercentCollateral: 3,
  PercentMaxRisk: 4,
  Delta: 5,
  Theta: 6,
  Gamma: 7,
  Vega: 8,
  Rho: 9,
} as const;
export type OutputType = (typeof OutputType)[keyof typeof OutputType];
