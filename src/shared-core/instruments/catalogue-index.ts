import { formatYYYYMM } from './expiry';
import {
  getProductFromInstrument,
  isLikelyOptionInstrumentId,
  isShortSeriesOption,
  parseInstrumentId,
} from './instrument-id';

/**
 * Some 15,000 instruments are too many to search through for every price, row or key press. An index is built when
 * a list is first asked for it and holds for this very list: another one takes its place when the catalogue changes.
 */
function oncePerList<Item, Index>(build: (items: readonly Item[]) => Index) {
  const indexes = new WeakMap<readonly Item[], Index>();
  return (items: readonly Item[]): Index => {
    const known = indexes.get(items);
    if (known) return known;
    const index = build(items);
    indexes.set(items, index);
    return index;
  };
}

const byField = <Field extends string>(field: Field) =>
  oncePerList((items: readonly Readonly<Record<Field, string>>[]) => {
    return new Map<string, unknown>(items.map((item) => [item[field], item]));
  });

/** Lists in the catalogue's order; what has no key is in none of them. */
const groupedBy = <Item>(keyOf: (item: Item) => string) =>
  oncePerList((items: readonly Item[]) => {
    const groups = new Map<string, unknown[]>();
    for (const item of items) {
      const key = keyOf(item);
      const group = groups.get(key);
      if (group) group.push(item);
      else if (key !== '') groups.set(key, [item]);
    }
    return groups;
  });

interface Listed {
  readonly instrumentId: string;
  readonly productId: string;
}

const instrumentsById = byField('instrumentId');
const productsById = byField('productId');
const instrumentsByProduct = groupedBy(({ instrumentId, productId }: Listed) =>
  (productId || getProductFromInstrument(instrumentId)).toLowerCase(),
);
const optionsByContract = groupedBy(
  (option: { readonly underlyingInstrumentId: string }) => option.underlyingInstrumentId,
);

export function indexInstruments<Item extends Pick<Listed, 'instrumentId'>>(instruments: readonly Item[]) {
  return instrumentsById(instruments) as ReadonlyMap<string, Item>;
}

/**
 * The product that a contract is listed under. Options have one of their own, which the code of one that is listed no
 * more does not tell: it is empty then.
 */
export function findProductId(instrumentId: string, instruments: readonly Listed[]): string {
  const listed = indexInstruments(instruments).get(instrumentId)?.productId;
  if (listed) return listed;
  return isLikelyOptionInstrumentId(instrumentId) ? '' : getProductFromInstrument(instrumentId);
}

export function indexProducts<Item extends Pick<Listed, 'productId'>>(products: readonly Item[]) {
  return productsById(products) as ReadonlyMap<string, Item>;
}

/** Everything that is listed under a product's code, in whatever letters the code is written. */
export function instrumentsOfProduct<Item extends Listed>(instruments: readonly Item[], productId: string) {
  return (instrumentsByProduct(instruments).get(productId.toLowerCase()) ?? []) as readonly Item[];
}

/** The options on one contract: those of one underlying and month. */
export function optionsOnContract<Item extends { readonly underlyingInstrumentId: string }>(
  instruments: readonly Item[],
  underlyingInstrumentId: string,
) {
  return (optionsByContract(instruments).get(underlyingInstrumentId) ?? []) as readonly Item[];
}

const optionsBySymbol = oncePerList(
  (items: readonly { readonly instrumentId: string }[]) =>
    new Map(
      items.flatMap(({ instrumentId }): [string, string][] => {
        const id = parseInstrumentId(instrumentId);
        if (id.kind !== 'option' || isShortSeriesOption(instrumentId)) return [];
        const { product, month, right, strike } = id;
        return [[`${product.toUpperCase()}${formatYYYYMM(month)}${right}${Number(strike)}`, instrumentId]];
      }),
    ),
);

/** The code of an option by product, month (YYYYMM), right and strike in one text: M202609C3000. */
export const findOptionBySymbol = (
  instruments: readonly { readonly instrumentId: string }[],
  symbol: string,
): string | undefined => optionsBySymbol(instruments).get(symbol);
