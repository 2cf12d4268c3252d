import type {
  RawExpiryRecord,
  SkewmapBody,
  SkewmapProductData,
  SkewmapReply,
} from '@/http/volatility/volatility-contract';

export interface Smile {
  readonly expiry: string;
  readonly record: RawExpiryRecord;
}

type Months = SkewmapBody['selectedExpiries'];

/** By option product: the months that the user wants to see in place of the main one. */
interface PickedMonths {
  readonly smiles: Readonly<Record<string, Smile>>;
  /** Asked for, and not answered yet. Until then a card keeps the smile that it has. */
  readonly awaited: Months;
}

export const NO_PICKS: PickedMonths = { smiles: {}, awaited: {} };

function without<Value>(record: Readonly<Record<string, Value>>, key: string): Record<string, Value> {
  const { [key]: _, ...others } = record;
  return others;
}

export const awaitMonth = (picks: PickedMonths, product: string, expiry: string): PickedMonths => ({
  ...picks,
  awaited: { ...picks.awaited, [product]: expiry },
});

/** The main month comes with all others. */
export const backToMainMonth = (picks: PickedMonths, product: string): PickedMonths => ({
  smiles: without(picks.smiles, product),
  awaited: without(picks.awaited, product),
});

/** An answer that comes after the user has picked yet another month is not waited for any more. */
export const giveUpMonth = (picks: PickedMonths, product: string, expiry: string): PickedMonths =>
  picks.awaited[product] === expiry ? { ...picks, awaited: without(picks.awaited, product) } : picks;

export function receiveMonths(picks: PickedMonths, asked: Months, reply: SkewmapReply): PickedMonths {
  let next = picks;
  for (const [product, expiry] of Object.entries(asked)) {
    const record = reply[product]?.exp_data[expiry];
    const isWanted = next.awaited[product] === expiry || next.smiles[product]?.expiry === expiry;
    if (record && isWanted) {
      const smiles = { ...next.smiles, [product]: { expiry, record } };
      next = giveUpMonth({ ...next, smiles }, product, expiry);
    }
  }
  return next;
}

/** What to ask for by name: a month that has expired is no longer listed. */
export const listedPicks = ({ smiles }: PickedMonths, products: SkewmapReply): Months =>
  Object.fromEntries(
    Object.entries(smiles).flatMap(([product, { expiry }]) =>
      expiry in (products[product]?.exp_data ?? {}) ? [[product, expiry]] : [],
    ),
  );

/** The smile of a product's card: the picked month's while it is listed, else the main month's. */
export function shownSmile(
  { ctamap_data, exp_data }: SkewmapProductData,
  picked: Smile | undefined,
): Smile | null {
  if (picked && picked.expiry in exp_data) return picked;
  const record = ctamap_data.exp && exp_data[ctamap_data.exp];
  return record ? { expiry: String(ctamap_data.exp), record } : null;
}
