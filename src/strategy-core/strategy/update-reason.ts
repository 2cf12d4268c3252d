/** Why a strategy changed; reasons combine. */
export const StrategyUpdateReason = {
  None: 0,
  Basis: 1,
  BasisInternal: 2,
  OpenClose: 4,
  Quote: 8,
  Quantity: 16,
  Instrument: 32,
  AddRemoveItem: 64,
  FallbackSeries: 128,
  IvMultiplier: 256,
  Rates: 512,
} as const;

/** What a strategy keeps of what it derived; groups are unions. */
export const StrategyProperty = (() => {
  const collections = {
    Options: 1 << 0,
    Equities: 1 << 1,
    OpenItems: 1 << 2,
    OpenOptions: 1 << 3,
    OpenEquities: 1 << 4,
    Series: 1 << 5,
    Strikes: 1 << 6,
  };
  const stats = {
    CommissionLoss: 1 << 8,
    MaxPL: 1 << 9,
    NetCreditDebit: 1 << 10,
    Basis: 1 << 11,
    PrevClose: 1 << 12,
    BasisContractValue: 1 << 13,
    CloseContractValue: 1 << 14,
    CloseValue: 1 << 15,
    CurrentValue: 1 << 16,
    CurrentContractValue: 1 << 17,
    DayReturn: 1 << 18,
    Breakevens: 1 << 19,
    Chance: 1 << 20,
    NetGreeks: 1 << 21,
    Collateral: 1 << 22,
    Moneyness: 1 << 23,
    Gains: 1 << 24,
    PLFunctionCharacteristics: 1 << 25,
  };
  const union = (bits: Record<string, number>) => Object.values(bits).reduce((sum, bit) => sum | bit, 0);
  const { OpenItems, OpenOptions, OpenEquities, Series, Strikes } = collections;
  return {
    ...collections,
    Definition: 1 << 7,
    ...stats,
    Collections: union(collections),
    OpenCollections: OpenItems | OpenOptions | OpenEquities | Series | Strikes,
    Stats: union(stats),
    All: 2147483647,
  } as const;
})();
