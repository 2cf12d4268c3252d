/*
 * Turns short tuples into product profiles by way of the real normalizer; a tuple that it turns
 * down is left out.
 */
import { normalizeProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';

/** Products for tests: code, name, months and front month. */
export const profilesOf = (...products: [string, string, string[], string?][]): ProductProfile[] =>
  products.flatMap(([code, name, months, front = months[0]]) => {
    // The case of the code picks the exchange: cu gets SHFE, CF gets CZCE.
    const profile = normalizeProductProfile({
      symbol: `OPT_${code}`,
      product_und: code,
      product_alias: name,
      exps: months.map((exp) => ({ exp })),
      front_exp: front,
      exchange: code === code.toUpperCase() ? 'CZCE' : 'SHFE',
      sector: 'MT',
    });
    return profile ? [profile] : [];
  });
