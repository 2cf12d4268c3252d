interface ProductListing {
  readonly exchange: string;
  readonly type: 'future' | 'option';
  /** Largest volume of one limit order and of one market order; 0 where the exchange takes none. */
  readonly limitOrder: number;
  readonly marketOrder: number;
  /** Price step by product letters, those of the underlying for options; 0 when left to the gateway. */
  readonly priceTicks: Readonly<Record<string, number>>;
}

/**
 * What the exchanges list and how large an order they take. Where a product has had several maxima, the
 * smallest stands: an order split once too often does no harm, one too large is refused.
 */
export const PRODUCT_LISTINGS: readonly ProductListing[] = [
  {
    exchange: 'SHFE',
    type: 'future',
    limitOrder: 500,
    marketOrder: 0,
    priceTicks: {
      ...{ CU: 10, AL: 5, ZN: 5, PB: 5, NI: 10, SN: 10, AO: 1, AD: 5, AU: 0.02, AG: 1 },
      ...{ RB: 1, WR: 1, HC: 1, SS: 5, FU: 1, BU: 1, RU: 5, BR: 5, SP: 2, OP: 2 },
    },
  },
  {
    exchange: 'SHFE',
    type: 'option',
    limitOrder: 100,
    marketOrder: 0,
    priceTicks: {
      ...{ CU: 2, AL: 1, ZN: 1, PB: 0, NI: 0, SN: 0, AO: 0.5, AD: 0, AU: 0.02, AG: 0.5 },
      ...{ RB: 0.5, FU: 0, BU: 0, RU: 1, BR: 1, SP: 0, OP: 0 },
    },
  },
  {
    exchange: 'INE',
    type: 'future',
    limitOrder: 500,
    marketOrder: 0,
    priceTicks: { SC: 0.1, LU: 1, NR: 5, BC: 10, EC: 0.1 },
  },
  { exchange: 'INE', type: 'option', limitOrder: 100, marketOrder: 0, priceTicks: { SC: 0.05 } },
  {
    exchange: 'DCE',
    type: 'future',
    limitOrder: 1000,
    marketOrder: 1000,
    priceTicks: {
      ...{ A: 1, B: 1, M: 1, Y: 2, P: 2, C: 1, CS: 1, RR: 1, LG: 0.5 },
      ...{ L: 1, V: 1, PP: 1, EG: 1, EB: 1, BZ: 1, PG: 1, J: 0.5, JM: 0.5, I: 0.5 },
    },
  },
  { exchange: 'DCE', type: 'future', limitOrder: 300, marketOrder: 300, priceTicks: { JD: 1 } },
  {
    exchange: 'DCE',
    type: 'future',
    limitOrder: 20,
    marketOrder: 20,
    priceTicks: { LH: 5, FB: 0.5, BB: 0.05 },
  },
  {
    exchange: 'DCE',
    type: 'option',
    limitOrder: 1000,
    marketOrder: 0,
    priceTicks: {
      ...{ A: 0.5, B: 0.5, M: 0.5, Y: 0.5, P: 0.5, C: 0.5, CS: 0.5, LG: 0 },
      ...{ L: 0.5, V: 0.5, PP: 0.5, EG: 0.5, EB: 0.5, BZ: 0.5, PG: 0.2, JM: 0, I: 0.1 },
    },
  },
  { exchange: 'DCE', type: 'option', limitOrder: 300, marketOrder: 0, priceTicks: { JD: 0.5 } },
  { exchange: 'DCE', type: 'option', limitOrder: 20, marketOrder: 0, priceTicks: { LH: 2.5 } },
  {
    exchange: 'CZCE',
    type: 'future',
    limitOrder: 1000,
    marketOrder: 200,
    priceTicks: {
      ...{ SR: 1, CF: 5, CY: 5, OI: 1, RM: 1, RS: 1, PK: 2, AP: 1, CJ: 5 },
      ...{ TA: 2, MA: 1, FG: 1, SA: 1, UR: 1, SH: 1, PF: 2, PX: 2, PR: 2, PL: 1 },
      ...{ SF: 2, SM: 2, ZC: 0.2, WH: 1, PM: 1, RI: 1, LR: 1, JR: 1 },
    },
  },
  {
    exchange: 'CZCE',
    type: 'option',
    limitOrder: 100,
    marketOrder: 2,
    priceTicks: {
      ...{ SR: 0.5, CF: 1, OI: 0.5, RM: 0.5, PK: 0.5, AP: 0.5, CJ: 0 },
      ...{ TA: 0.5, MA: 0.5, FG: 0.5, SA: 0.5, UR: 0.5, SH: 0.5, PF: 0.5, PX: 0, PR: 0, PL: 0 },
      ...{ SF: 0, SM: 0, ZC: 0.1 },
    },
  },
  {
    exchange: 'GFEX',
    type: 'future',
    limitOrder: 1000,
    marketOrder: 1000,
    priceTicks: { SI: 5, LC: 20, PS: 5, PT: 0.05, PD: 0.05 },
  },
  {
    exchange: 'GFEX',
    type: 'option',
    limitOrder: 1000,
    marketOrder: 0,
    priceTicks: { SI: 1, LC: 0, PS: 0, PT: 0, PD: 0 },
  },
  {
    exchange: 'CFFEX',
    type: 'future',
    limitOrder: 20,
    marketOrder: 10,
    priceTicks: { IF: 0.2, IH: 0.2, IC: 0.2, IM: 0.2 },
  },
  {
    exchange: 'CFFEX',
    type: 'future',
    limitOrder: 50,
    marketOrder: 30,
    priceTicks: { TS: 0.002, TF: 0.005, T: 0.005, TL: 0.01 },
  },
  {
    exchange: 'CFFEX',
    type: 'option',
    limitOrder: 20,
    marketOrder: 0,
    priceTicks: { IO: 0.2, HO: 0.2, MO: 0.2 },
  },
];
