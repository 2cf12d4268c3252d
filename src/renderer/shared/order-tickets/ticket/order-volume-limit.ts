import { type ProductProp, STATIC_PRODUCT_PROPS } from '@/ctp-trading/orders/product-props';
import {
  isLimitOrder,
  resolveCtpOrderVolumeLimit,
  type VolumeLimitInput,
} from '@/ctp-trading/orders/volume-limit';
import { type Instrument, PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { findProductPropForInstrument } from './product-lookup';

export type OrderVolumeLimit =
  | {
      readonly ok: true;
      readonly productProp: ProductProp;
      readonly maxVolume: number;
      readonly exceeded: boolean;
      readonly clampedVolume: number;
      /** Only when exceeded. */
      readonly message?: string;
    }
  | {
      readonly ok: false;
      readonly reason: 'invalid-volume' | 'missing-product-prop' | 'unsupported-order-type';
      readonly product?: string;
      readonly message: string;
    };

export const orderTypeText = (priceType: string | undefined): string =>
  isLimitOrder(priceType) ? '限价单' : '市价单';

/** How large one order of the instrument may be, in the user's words. */
export function resolveOrderVolumeLimit(
  input: VolumeLimitInput,
  {
    instruments,
    productProps = STATIC_PRODUCT_PROPS,
  }: { instruments: readonly Instrument[]; productProps?: readonly ProductProp[] },
): OrderVolumeLimit {
  const { instrumentId, exchangeId, priceType, volume } = input;
  const orderType = orderTypeText(priceType);
  const limit = resolveCtpOrderVolumeLimit(input, instruments, productProps);
  if (!limit.ok) {
    const { reason, product } = limit;
    if (reason === 'invalid-volume') return { ok: false, reason, message: '委托数量不合法' };
    if (reason === 'missing-product-prop') return missingProp(product, instrumentId);
    return { ok: false, reason, product, message: `${product} 不支持${orderType}` };
  }

  const { product, maxVolume, exceeded } = limit;
  const instrument = indexInstruments(instruments).get(instrumentId.trim());
  const isCombination = instrument?.productClass === PRODUCT_CLASS.combination;
  const listed = isCombination
    ? undefined
    : findProductPropForInstrument({ instrumentId, exchangeId, instruments, productProps });
  const productProp = listed ?? (instrument && propOf(instrument, limit, isLimitOrder(priceType)));
  if (!productProp) return missingProp(product, instrumentId);
  const message = `${product} ${orderType}单笔最大下单 ${maxVolume} 手，当前委托 ${volume} 手，已限制为 ${maxVolume} 手`;
  return {
    ok: true,
    productProp,
    maxVolume,
    exceeded,
    clampedVolume: Math.min(volume, maxVolume),
    ...(exceeded && { message }),
  };
}

function missingProp(product: string, instrumentId: string): OrderVolumeLimit {
  const message = `未找到 ${product || instrumentId} 的品种属性，无法校验最大下单数量`;
  return { ok: false, reason: 'missing-product-prop', product, message };
}

/** For combinations, and for what the gateway knows before the shipped table does. */
function propOf(
  { exchangeId, priceTick }: Instrument,
  { product, maxVolume }: { product: string; maxVolume: number },
  isLimit: boolean,
): ProductProp {
  const known = Number.isFinite(maxVolume) ? maxVolume : 0;
  return {
    exchange: exchangeId,
    product,
    type: 'future',
    priceTick,
    limitOrderMaxVolume: isLimit ? known : 0,
    marketOrderMaxVolume: isLimit ? 0 : known,
  };
}
