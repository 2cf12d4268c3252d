/*
 * Turns a click on an alert into the dialog for its option: the instrument is parsed, its product
 * is looked up, and `open` gets both. The caller has to render the returned `dialog`, or nothing
 * appears.
 */
import { useCallback } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useTimeSeriesDialog } from '../../../shared/market-parts/option-day/use-time-series-dialog';
import { parseOptionFlowInstrument } from '../alerts/option-flow-item';

/** Leads from an alert to the day of its option. */
export function useOpenOption(profiles: readonly ProductProfile[]) {
  const { open, dialog } = useTimeSeriesDialog();
  const handleOptionClick = useCallback(
    (productKey: string, instrument: string) => {
      // A failed parse becomes an empty object, so one check covers it and missing parts alike; a
      // numeric strike of 0 is refused too.
      const { symbolId, exp, right, strike } = parseOptionFlowInstrument(instrument) ?? {};
      if (!symbolId || !exp || !strike || (right !== 'C' && right !== 'P')) return;
      // The given key may be any of three codes. Only if no profile knows it does the symbol id
      // from the instrument decide.
      const profile =
        profiles.find((known) => [known.productUnd, known.productOpt, known.symbolId].includes(productKey)) ??
        profiles.find((known) => known.symbolId === symbolId);
      const clicked = { productKey, symbolId, instrument };
      if (!profile) {
        console.warn('[option-flow] 未找到分时图对应的产品信息', clicked);
        return;
      }
      const product = profile.productUnd || profile.productOpt;
      if (product) open({ product, exp, right, strike });
      else console.warn('[option-flow] 分时图产品信息缺少 productUnd/productOpt', clicked);
    },
    [profiles, open],
  );
  return { handleOptionClick, dialog };
}
