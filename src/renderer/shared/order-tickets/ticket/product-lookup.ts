import {
  CFFEX_OPTION_PRODUCT_CODES,
  optionProductFromBase,
  type ProductProp,
  STATIC_PRODUCT_PROPS,
} from '@/ctp-trading/orders/product-props';
import { isOptionInstrument, productFromInstrumentId } from '@/ctp-trading/orders/volume-limit';
import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import { normalizeCode } from '@/ctp-trading/vocabulary/parse';
import { indexInstruments, indexProducts } from '@/shared-core/instruments/catalogue-index';
import { isLikelyOptionInstrumentId } from '@/shared-core/instruments/instrument-id';

type Props = readonly ProductProp[];

/** What the exchanges list, as shipped. */
export const getStaticProductProps = (): Props => STATIC_PRODUCT_PROPS;

/** The code under which the options of a catalogue's product are listed; CZCE names calls and puts apart. */
export function productIdToOptionCandidate(productId: string | undefined): string {
  const id = normalizeCode(productId);
  if (id.includes('(MS)') || id.endsWith('_O') || CFFEX_OPTION_PRODUCT_CODES.has(id)) return id;
  return optionProductFromBase(id.length > 2 ? id.replace(/[CP]$/, '') : id);
}

/** The product codes under which an instrument may be listed, the likeliest first. */
export function resolveProductCandidatesForInstrument(
  instrumentId: string,
  productId: string | undefined,
  { isOption = isLikelyOptionInstrumentId(instrumentId), includeFutureFallback = true } = {},
): readonly string[] {
  const base = productFromInstrumentId(instrumentId);
  const candidates = [
    normalizeCode(productId),
    ...(isOption ? [productIdToOptionCandidate(productId), optionProductFromBase(base)] : []),
    ...(includeFutureFallback ? [base] : []),
  ];
  return [...new Set(candidates)].filter(Boolean);
}

interface ProductPropQuestion {
  candidates: readonly string[];
  type: ProductProp['type'];
  exchangeId?: string;
  productProps?: Props;
}

/** The exchange only chooses between several rows of a product: it rules none out. */
export function findProductProp({
  candidates,
  type,
  exchangeId,
  productProps = STATIC_PRODUCT_PROPS,
}: ProductPropQuestion): ProductProp | undefined {
  const exchange = normalizeCode(exchangeId);
  for (const candidate of candidates.map(normalizeCode)) {
    const listed = productProps.filter((prop) => prop.product === candidate && prop.type === type);
    const found = listed.find((prop) => prop.exchange === exchange) ?? listed[0];
    if (found) return found;
  }
  return undefined;
}

interface InstrumentQuestion {
  instrumentId: string;
  instruments: readonly Instrument[];
  productProps?: Props;
}

function classify({ instrumentId, instruments }: InstrumentQuestion) {
  const id = instrumentId.trim();
  const instrument = indexInstruments(instruments).get(id);
  const isOption = isOptionInstrument(id, instrument);
  const candidates = resolveProductCandidatesForInstrument(id, instrument?.productId, {
    isOption,
    includeFutureFallback: !isOption,
  });
  return { id, instrument, candidates, type: isOption ? 'option' : 'future' } as const;
}

export function findProductPropForInstrument(
  question: InstrumentQuestion & { exchangeId?: string },
): ProductProp | undefined {
  const { instrument, candidates, type } = classify(question);
  const exchangeId = question.exchangeId || instrument?.exchangeId;
  return findProductProp({ candidates, type, exchangeId, productProps: question.productProps });
}

export type PriceTickAnswer =
  | { readonly ok: true; readonly priceTick: number }
  | { readonly ok: false; readonly instrumentId: string; readonly reason: string };

/** The price step of a strategy's leg: a leg whose step nobody knows cannot be ordered. */
export function resolveStrategyInstrumentPriceTick(
  question: InstrumentQuestion & { products: readonly Product[] },
): PriceTickAnswer {
  const { id, instrument, candidates, type } = classify(question);
  const products = indexProducts(question.products);
  const product = candidates.map((code) => products.get(code) ?? products.get(code.toLowerCase()));
  const prop = findProductProp({
    candidates,
    type,
    exchangeId: instrument?.exchangeId,
    productProps: question.productProps,
  });
  const priceTick = [instrument, ...product, prop].find(
    (source) => source && source.priceTick > 0,
  )?.priceTick;
  if (priceTick !== undefined) return { ok: true, priceTick };
  return {
    ok: false,
    instrumentId: id,
    reason: `未找到 ${id} 的最小变动价位，请等待合约/品种信息加载后重试`,
  };
}
