import type { IntercommodityPair } from '@/http/spreads/spreads-contract';
import { padMonth } from '../../../shared/spread-matrix/rules/spread-texts';
import { searchText } from '../filter/search-words';

/** 202605 → 2026.05 */
export const icMonth = (month: number): string => `${Math.floor(month / 100)}.${padMonth(month % 100)}`;

/** 202605 → 2026年05月 */
export const icMonthLong = (month: number): string =>
  `${Math.floor(month / 100)}年${padMonth(month % 100)}月`;

export const icPairLabel = ({ product_a: a, product_b: b }: IntercommodityPair): string =>
  `${a.name} − ${b.name}`;

export const icPairSymbols = ({ product_a: a, product_b: b }: IntercommodityPair): string =>
  `${a.symbol.toUpperCase()} − ${b.symbol.toUpperCase()}`;

export const pairSector = ({ sector }: IntercommodityPair): string => sector || '其他关系';

export const pairSearch = (pair: IntercommodityPair): string =>
  searchText([
    icPairLabel(pair),
    icPairSymbols(pair),
    pair.id,
    pairSector(pair),
    pair.description,
    pair.interpretation,
  ]);
