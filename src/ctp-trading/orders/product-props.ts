import { PRODUCT_LISTINGS } from './product-listings';

/** How large one order of a product may be. A maximum of 0 means that the order type is not taken. */
export interface ProductVolumeProp {
  readonly exchange: string;
  /** In upper case; options carry "_O" after the letters of their underlying, except at CFFEX. */
  readonly product: string;
  readonly type: 'future' | 'option';
  readonly limitOrderMaxVolume: number;
  readonly marketOrderMaxVolume: number;
}

export interface ProductProp extends ProductVolumeProp {
  /** 0 when not listed; the gateway's catalogue is the first source of price ticks. */
  readonly priceTick: number;
}

/** Index options are listed under their own letters. */
export const CFFEX_OPTION_PRODUCT_CODES: ReadonlySet<string> = new Set(['IO', 'HO', 'MO']);

export function optionProductFromBase(base: string): string {
  return !base || CFFEX_OPTION_PRODUCT_CODES.has(base) ? base : `${base}_O`;
}

export const STATIC_PRODUCT_PROPS: readonly ProductProp[] = PRODUCT_LISTINGS.flatMap(
  ({ exchange, type, limitOrder, marketOrder, priceTicks }) =>
    Object.entries(priceTicks).map(([code, priceTick]) => ({
      exchange,
      product: type === 'option' ? optionProductFromBase(code) : code,
      type,
      priceTick,
      limitOrderMaxVolume: limitOrder,
      marketOrderMaxVolume: marketOrder,
    })),
);

export const STATIC_PRODUCT_VOLUME_PROPS: readonly ProductVolumeProp[] = STATIC_PRODUCT_PROPS;
