// Codes as carried in the market data object.

export const OptionType = { Call: 1, Put: 2 } as const;
export type OptionType = (typeof OptionType)[keyof typeof OptionType];

export const ExerciseStyle = { American: 1, European: 2 } as const;
export type ExerciseStyle = (typeof ExerciseStyle)[keyof typeof ExerciseStyle];

export const SettlementStyle = { Open: 1, Close: 2 } as const;
export type SettlementStyle = (typeof SettlementStyle)[keyof typeof SettlementStyle];

export const InstrumentType = { Stock: 1, Fund: 2, Index: 3, Future: 4 } as const;
export type InstrumentType = (typeof InstrumentType)[keyof typeof InstrumentType];

/** Where an underlying's price comes from. */
export const ProfileSource = { Quoted: 0, Derived: 1, VIX: 2 } as const;
export type ProfileSource = (typeof ProfileSource)[keyof typeof ProfileSource];

export const MoneynessType = { ATM: 0, ITM: 1, OTM: 2 } as const;
export type MoneynessType = (typeof MoneynessType)[keyof typeof MoneynessType];
