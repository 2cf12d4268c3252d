import { generateOptionSymbol } from '@/shared-core/instruments/composite-code';
import { formatYYYYMM, isSameExpiryMonth } from '@/shared-core/instruments/expiry';
import {
  getProductFromInstrument,
  isShortSeriesOption,
  parseOptionInstrumentParts,
} from '@/shared-core/instruments/instrument-id';
import { normalizeOptionProductCode } from '@/shared-core/instruments/product-codes';
import {
  buildOptionSeriesTitle,
  buildUnderlyingSeriesTitle,
  type ProductProfile,
} from '@/shared-core/products/product-profile';

interface PriceTickerInput {
  isOption: boolean;
  instrumentId: string;
  productOpt: string;
  productUnd: string;
  exp: string;
}

/** The name under which the service keeps a contract's history; empty when it can't be told. */
export function resolvePriceTicker({
  isOption,
  instrumentId,
  productOpt,
  productUnd,
  exp,
}: PriceTickerInput): string {
  if (!isOption) return productUnd && exp ? `${productUnd}${formatYYYYMM(exp)}` : '';
  const option = parseOptionInstrumentParts(instrumentId);
  const code = normalizeOptionProductCode(productOpt, productUnd);
  const strike = Number(option?.strike);
  if (!option || !code || !(Number.isFinite(strike) && strike > 0)) return '';
  if (isShortSeriesOption(instrumentId)) return '';
  return generateOptionSymbol(code, exp, option.right, strike);
}

/** The month of an option's code, as its product writes it; empty for anything else. */
export function optionSeriesExpiration(
  instrumentId: string,
  profile: Pick<ProductProfile, 'availableExpirations'> | null | undefined,
): string {
  const id = instrumentId.trim();
  if (!parseOptionInstrumentParts(id)) return '';
  const [digits = ''] = /^\d+/.exec(id.slice(getProductFromInstrument(id).length)) ?? [];
  if (!/^\d{1,2}(0[1-9]|1[0-2])$/.test(digits)) return '';
  const month = formatYYYYMM(digits);
  return profile?.availableExpirations.find(({ exp }) => isSameExpiryMonth(exp, month))?.exp ?? month;
}

/** What the product selector shows: 豆粕 2509, or 豆粕 2509购3000. One of a short series reads 豆粕 m2509-MS-C-3000. */
export function selectionLabel(
  { productAlias }: Pick<ProductProfile, 'productAlias'>,
  exp: string,
  instrumentId: string,
): string {
  if (isShortSeriesOption(instrumentId)) return `${productAlias} ${instrumentId}`;
  const option = parseOptionInstrumentParts(instrumentId);
  return option
    ? buildOptionSeriesTitle({ productAlias, exp, ...option })
    : buildUnderlyingSeriesTitle({ productAlias, exp });
}
