import type { Corner } from '../../../shared/market-parts/quadrant/QuadrantFrame';
import { median } from '../../../shared/market-parts/quadrant/symmetric-log';

interface Quadrant {
  corner: Corner;
  title: string;
  shortTitle: string;
  direction: string;
}

export const MEMBER_QUADRANTS = {
  oi_down_px_up: { corner: 'top-left', title: '减仓 · 上涨', shortTitle: '减涨', direction: '上涨且减仓' },
  oi_up_px_up: { corner: 'top-right', title: '增仓 · 上涨', shortTitle: '增涨', direction: '上涨且增仓' },
  oi_down_px_down: {
    corner: 'bottom-left',
    title: '减仓 · 下跌',
    shortTitle: '减跌',
    direction: '下跌且减仓',
  },
  oi_up_px_down: {
    corner: 'bottom-right',
    title: '增仓 · 下跌',
    shortTitle: '增跌',
    direction: '下跌且增仓',
  },
} as const satisfies Record<string, Quadrant>;

const bySign = (value: number, [none, more, less]: readonly [string, string, string]) =>
  value === 0 ? none : value > 0 ? more : less;

/** What a product does, in words. */
export function memberDirection(oiChgPct: number, chgPct: number): string {
  if (oiChgPct === 0 || chgPct === 0) {
    const price = bySign(chgPct, ['价格持平', '价格上涨', '价格下跌']);
    return `${price} · ${bySign(oiChgPct, ['持仓持平', '持仓增加', '持仓减少'])}`;
  }
  return MEMBER_QUADRANTS[`oi_${oiChgPct > 0 ? 'up' : 'down'}_px_${chgPct > 0 ? 'up' : 'down'}`].direction;
}

const NEAR_ORIGIN = 0.3;
/** Against the median of all that is on the chart. */
const WEAK_VS_REF = 0.4;
const STRONG_VS_REF = 1.6;

export function describeMemberReading(oiChgPct: number, chgPct: number, intensityRef: number): string {
  const direction = memberDirection(oiChgPct, chgPct);
  const intensity = Math.hypot(oiChgPct, chgPct);
  if (intensity < NEAR_ORIGIN) return `${direction} · 变化接近零`;
  if (!(intensityRef > 0)) return direction;
  if (intensity < WEAK_VS_REF * intensityRef) return `${direction} · 幅度较小`;
  return `${direction} · ${intensity > STRONG_VS_REF * intensityRef ? '幅度较大' : '幅度居中'}`;
}

export const medianMemberIntensity = (points: readonly { rawX: number; rawY: number }[]): number =>
  median(points.map(({ rawX, rawY }) => Math.hypot(rawX, rawY)));
