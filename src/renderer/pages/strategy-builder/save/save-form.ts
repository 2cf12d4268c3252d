/*
 * Pure functions that carry a strategy through the save form. createDrafts takes price and lots
 * out of the spec, the quantity functions return changed drafts, validation and views read them,
 * and mergeDrafts puts them back. Drafts and items are matched by index alone, so neither list may
 * be reordered or shortened by itself.
 */
import type { Currency } from '@/shared-core/format/currency';
import { clamp, formatNumber } from '@/shared-core/format/numbers';
import type { OrderItem, SaveTradeSpec } from '@/strategy-core/records/order-items';
import { MAX_QUANTITY, parseQuantityInput } from '../legs/leg-input';
import type { QuantityEditMode } from './save-behavior';

export const TRADE_FORM_CONFIG = { MAX_NAME_LENGTH: 30 };

/** What the user has made of a leg's opening price and lots. */
export interface ItemDraft {
  basis: number;
  quantity: number;
  /** As it was typed, where that is kept. */
  quantityText?: string;
}

export interface SaveTradeLegView {
  key: string;
  symbol: string;
  quantityText: string;
  priceText: string;
  contractValueText: string;
  priceInvalid: boolean;
  quantityInvalid: boolean;
}

const isPrice = (basis: number) => Number.isFinite(basis) && basis > 0;
/**
 * Negative lots pass; 0, 1.5 and NaN don't.
 */
const isLots = (quantity: number) => Number.isSafeInteger(quantity) && quantity !== 0;

export const createDrafts = ({ strategy }: SaveTradeSpec): ItemDraft[] =>
  strategy.items.map(({ basis, quantity }) => ({ basis, quantity }));

/** What keeps the trade from being saved; nothing when it can be. */
export function validateSaveTradeForm(name: string, drafts: readonly ItemDraft[]): string | undefined {
  // The checks run in this order and the first failure is the one shown.
  if (name.trim() === '') return '请填写交易名称';
  if (drafts.length === 0) return '交易组合为空，请添加交易合约';
  if (!drafts.every(({ basis }) => isPrice(basis))) return '存在无效的开仓价格，请确保所有价格都为正数';
  if (!drafts.every(({ quantity }) => isLots(quantity))) {
    return '数量须为非零安全整数；已保留输入，未自动截断手数。';
  }
  return undefined;
}

export const buildSaveTradeLegViews = (
  items: readonly OrderItem[],
  drafts: readonly ItemDraft[],
  { sign }: Currency,
): SaveTradeLegView[] =>
  items.map(({ symbol, multiplier }, index) => {
    // An item without a draft gets zeros, which count as invalid. A price of 12.5, -2 lots and a
    // multiplier of 10 make a contract value of 250; a multiplier of 0 or none counts as 1.
    const { basis, quantity, quantityText } = drafts[index] ?? { basis: 0, quantity: 0 };
    return {
      key: `${symbol}-${index}`,
      symbol: symbol || `项目${index + 1}`,
      quantityText: quantityText ?? String(quantity),
      priceText: Number.isFinite(basis) ? String(basis) : '',
      contractValueText: `${formatNumber(Math.abs(basis * quantity * (multiplier || 1)), 2)}${sign}`,
      priceInvalid: !isPrice(basis),
      quantityInvalid: !isLots(quantity),
    };
  });

/** The draft after a text was typed into its lots; the same one where the text is ignored. */
export function typeQuantity(draft: ItemDraft, text: string, mode: QuantityEditMode): ItemDraft {
  if (mode === 'preserve') {
    // Number('') would be 0, so blank text is made NaN. "1.5" is kept as typed and fails the check
    // for whole lots later.
    return { ...draft, quantity: text.trim() === '' ? Number.NaN : Number(text), quantityText: text };
  }
  const quantity = parseQuantityInput(text, MAX_QUANTITY);
  return quantity === undefined ? draft : { ...draft, quantity };
}

export function stepQuantity(
  { basis, quantity }: ItemDraft,
  delta: number,
  mode: QuantityEditMode,
): ItemDraft {
  const next = quantity + delta;
  // Leaves quantityText out, so the field shows the new number: a typed "-3" stepped up becomes
  // -2.
  return { basis, quantity: mode === 'clamp' ? clamp(next, -MAX_QUANTITY, MAX_QUANTITY) : next };
}

export const mergeDrafts = (spec: SaveTradeSpec, drafts: readonly ItemDraft[]): SaveTradeSpec => ({
  ...spec,
  strategy: {
    ...spec.strategy,
    items: spec.strategy.items.map((item, index) => {
      // The other fields of the item are kept, and quantityText stays behind in the draft.
      const { basis, quantity } = drafts[index] ?? item;
      return { ...item, basis, quantity };
    }),
  },
});
