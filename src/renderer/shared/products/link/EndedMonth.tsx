import { buildUnderlyingSeriesTitle } from '@/shared-core/products/product-profile';
import { WidgetNotice } from '../../../ground/desk/catalogue/WidgetNotice';
import type { WidgetProduct } from './widget-product';

interface Props {
  product: WidgetProduct;
  /** What of the month has ended, where that is not all. */
  what?: string;
}

/** In a widget that shows one month alone, when the one that the user chose has ended. */
export function EndedMonth({ product: { activeProfile, endedExpiration }, what = '' }: Props) {
  const { productAlias = '' } = activeProfile ?? {};
  const month = buildUnderlyingSeriesTitle({ productAlias, exp: endedExpiration });
  return (
    <WidgetNotice>
      {month} {what}已到期，请选择其他月份
    </WidgetNotice>
  );
}
