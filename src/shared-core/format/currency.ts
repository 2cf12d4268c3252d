/** How amounts of money are written. None is ever converted. */
export interface Currency {
  /** Stands before an amount. */
  readonly sign: string;
  /** The same at half its width. */
  readonly narrowSign: string;
  readonly name: string;
}

export const YUAN: Currency = { sign: '￥', narrowSign: '¥', name: '元' };
const DOLLAR: Currency = { sign: '$', narrowSign: '$', name: '美元' };

/** In which a product's contracts are traded. */
export const currencyOf = (product: { readonly isOverseas?: boolean } | null | undefined): Currency =>
  product?.isOverseas ? DOLLAR : YUAN;
