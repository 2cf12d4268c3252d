import type { IntercommodityPair } from '@/http/spreads/spreads-contract';
import { spreadNumber } from '../../../shared/spread-matrix/rules/spread-texts';

/** How a unit is said in a sentence. */
const unitBasis: Readonly<Record<string, string>> = {
  '元/吨': '每吨',
  '元/克': '每克',
  '元/百元面值': '每百元面值',
};

/** 豆油比棕榈油每吨低 120 元 */
export function pairReading(
  { product_a: a, product_b: b, unit }: IntercommodityPair,
  spread: number | null,
): string {
  if (spread === null) return '等待两个同月合约的可用价格';
  if (spread === 0) return `${a.name}与${b.name}报价相同`;
  const basis = unitBasis[unit];
  const way = spread > 0 ? '高' : '低';
  const size = spreadNumber(Math.abs(spread));
  return `${a.name}比${b.name}${basis ?? '报价'}${way} ${size} ${basis ? '元' : unit}`;
}
