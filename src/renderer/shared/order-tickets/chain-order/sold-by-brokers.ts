import type { ProductProfile } from '@/shared-core/products/product-profile';

/** Options on funds and those of foreign exchanges are not to be had at a futures broker. */
export const isSoldByBrokers = ({
  isETF,
  isOverseas,
}: Pick<ProductProfile, 'isETF' | 'isOverseas'>): boolean => !isETF && !isOverseas;

export const describeUnsold = ({ productAlias }: Pick<ProductProfile, 'productAlias'>): string =>
  `${productAlias} 期权不在期货柜台交易`;
