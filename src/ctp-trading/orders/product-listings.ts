interface ProductListing {
  readonly exchange: string;
  readonly type: 'future' | 'option';
  /** Largest volume of one limit order and of one market order; 0 where the exchange takes none. */
  readonly limitOrder: number;
  readonly marketOrder: number;
  /** Price step by product letters, those of the underlying for options; 0 when left to the gateway. */
  readonly priceTicks: Readonly<Record<string, number>>;
}

const listing = (
  exchange: string,
  type: ProductListing['type'],
  limitOrder: number,
  marketOrder: number,
  priceTicks: ProductListing['priceTicks'],
): ProductListing => ({ exchange, type, limitOrder, marketOrder, priceTicks });

/**
 * What the exchanges list and how large an order they take, as of the end of 2026; the gateway's own figures for a
 * contract come before these. Where a product has had several maxima, the smallest stands: an order split once too
 * often does no harm, one too large is refused.
 */
export const PRODUCT_LISTINGS: readonly ProductListing[] = [
  // Its market orders, and those of INE, need a price to protect them, which our orders don't carry.
  listing('SHFE', 'future', 500, 0, {
    ...{ CU: 10, AL: 5, ZN: 5, PB: 5, NI: 10, SN: 10, AO: 1, AD: 5, AU: 0.02, AG: 1 },
    ...{ RB: 1, WR: 1, HC: 1, SS: 5, FU: 1, BU: 1, RU: 5, BR: 5, SP: 2, OP: 2 },
  }),
  listing('SHFE', 'option', 100, 0, {
    ...{ CU: 2, AL: 1, ZN: 1, PB: 1, NI: 2, SN: 2, AO: 0.5, AD: 1, AU: 0.02, AG: 0.5 },
    ...{ RB: 0.5, FU: 0.5, BU: 0.5, RU: 1, BR: 1, SP: 1, OP: 1 },
  }),
  listing('INE', 'future', 500, 0, { SC: 0.1, LU: 1, NR: 5, BC: 10, EC: 0.5 }),
  listing('INE', 'option', 100, 0, { SC: 0.05 }),

  listing('DCE', 'future', 1000, 1000, {
    ...{ A: 1, B: 1, M: 1, Y: 1, P: 1, CS: 1, RR: 1, LG: 0.5, FB: 0.5, BB: 0.05 },
    ...{ L: 1, V: 1, PP: 1, EG: 1, EB: 1, BZ: 1, PG: 1, JM: 0.5, I: 0.5 },
  }),
  listing('DCE', 'future', 2000, 2000, { C: 1 }),
  listing('DCE', 'future', 500, 500, { J: 0.5 }),
  listing('DCE', 'future', 300, 300, { JD: 1 }),
  listing('DCE', 'future', 50, 50, { LH: 5 }),
  listing('DCE', 'option', 1000, 0, {
    ...{ A: 0.5, B: 0.5, Y: 0.5, P: 0.5, CS: 0.5, LG: 0 },
    ...{ L: 0.5, V: 0.5, PP: 0.5, EG: 0.5, EB: 0.5, BZ: 0.5, PG: 0.2, JM: 0, I: 0.1 },
  }),
  listing('DCE', 'option', 100, 0, { M: 0.5, C: 0.5 }),
  listing('DCE', 'option', 300, 0, { JD: 0.5 }),
  listing('DCE', 'option', 50, 0, { LH: 2.5 }),

  listing('CZCE', 'future', 1000, 200, {
    ...{ SR: 1, CF: 5, CY: 5, OI: 1, RM: 1, RS: 1, PK: 2, AP: 1 },
    ...{ TA: 2, MA: 1, FG: 1, SA: 1, UR: 1, SH: 1, PF: 2, PX: 2, PR: 2, PL: 1 },
    ...{ SF: 2, SM: 2, WH: 1, PM: 1, RI: 1, LR: 1, JR: 1 },
  }),
  listing('CZCE', 'future', 100, 20, { CJ: 5 }),
  listing('CZCE', 'future', 50, 10, { ZC: 0.2 }),
  listing('CZCE', 'option', 100, 2, {
    ...{ CF: 1, OI: 0.5, RM: 0.5, PK: 0.5, AP: 0.5, CJ: 1 },
    ...{ TA: 0.5, MA: 0.5, FG: 0.5, SA: 0.5, UR: 0.5, SH: 0.5, PF: 0.5, PX: 0.5, PR: 0.5, PL: 0.5 },
    ...{ SF: 1, SM: 1, ZC: 0.1 },
  }),
  listing('CZCE', 'option', 20, 2, { SR: 0.5 }),

  listing('GFEX', 'future', 1000, 1000, { SI: 5, LC: 20, PS: 5, PT: 0.05, PD: 0.05 }),
  listing('GFEX', 'option', 100, 0, { SI: 1, LC: 10, PS: 1, PT: 0.05, PD: 0.05 }),

  // Only the two nearest months take market orders.
  listing('CFFEX', 'future', 20, 10, { IF: 0.2, IH: 0.2, IC: 0.2, IM: 0.2 }),
  listing('CFFEX', 'future', 50, 0, { TS: 0.002, TF: 0.005, T: 0.005, TL: 0.01 }),
  listing('CFFEX', 'option', 20, 0, { IO: 0.2, HO: 0.2, MO: 0.2 }),
];
