import type { GexEvent } from '@/http/gamma/gamma-contract';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { ChartBar } from '../../../shared/candles/loader/bars-feed';
import { type EventKind, isEventKind } from '../records/event-kinds';
import { GEX_TERMS } from '../records/gex-terms';
import { tradingMinOf, tsTradingMin } from '../records/trading-minute';

const { flip, callWall, putWall, wall } = GEX_TERMS;

interface KindTexts {
  /** "{level}" stands for the level's name and price. */
  title: string;
  /** Which rule of the service produced the event. */
  meaning: string;
  /** Stands for a level that the event doesn't name. */
  fallback: string;
  level?: string;
}

const HELD = '随后 3 根分钟收盘均';
const NO_PROMISE = '描述已发生的路径，不保证后续延续。';
const NEGATIVE_SIDE = '事件对应一侧估算 Gamma 为负，不代表已观测到波动加速。';
const NO_SIGN = '不表示净 GEX 符号或波动环境改变。';

const KIND_META: Readonly<Record<EventKind, KindTexts>> = {
  reject_call: {
    title: '触及 {level} 后回落',
    meaning: '分钟最高价接近 {level}，随后最多 5 根分钟收盘中出现回落至价位下方的记录。',
    fallback: '上方关卡',
    level: callWall.label,
  },
  reject_put: {
    title: '触及 {level} 后反弹',
    meaning: '分钟最低价接近 {level}，随后最多 5 根分钟收盘中出现回升至价位上方的记录。',
    fallback: '下方关卡',
    level: putWall.label,
  },
  fail_call: {
    title: '上穿 {level} 后返回',
    meaning: '分钟收盘从 {level} 下方或该位跨到上方，随后最多 3 根收盘内返回该位或下方。',
    fallback: '上方关卡',
    level: callWall.label,
  },
  fail_put: {
    title: '下穿 {level} 后返回',
    meaning: '分钟收盘从 {level} 上方或该位跨到下方，随后最多 3 根收盘内返回该位或上方。',
    fallback: '下方关卡',
    level: putWall.label,
  },
  break_up: {
    title: '上穿 {level}',
    meaning: `触发分钟收盘高于 {level} 约 0.35%，${HELD}高于该位；${NO_PROMISE}`,
    fallback: '关卡',
    level: wall.label,
  },
  break_down: {
    title: '下穿 {level}',
    meaning: `触发分钟收盘低于 {level} 约 0.35%，${HELD}低于该位；${NO_PROMISE}`,
    fallback: '关卡',
    level: wall.label,
  },
  accel_break_up: {
    title: '上穿 {level}（估算负GEX）',
    meaning: `触发分钟收盘高于 {level} 约 0.35%，${HELD}高于该位；${NEGATIVE_SIDE}`,
    fallback: '负γ档',
    level: wall.label,
  },
  accel_break_dn: {
    title: '下穿 {level}（估算负GEX）',
    meaning: `触发分钟收盘低于 {level} 约 0.35%，${HELD}低于该位；${NEGATIVE_SIDE}`,
    fallback: '负γ档',
    level: wall.label,
  },
  flip_up: {
    title: '上穿 {level}',
    meaning: `相邻分钟收盘从各自时点的 ${flip.label}下方到该位或上方；${NO_SIGN}`,
    fallback: flip.label,
    level: flip.label,
  },
  flip_down: {
    title: '下穿 {level}',
    meaning: `相邻分钟收盘从各自时点的 ${flip.label}上方到该位或下方；${NO_SIGN}`,
    fallback: flip.label,
    level: flip.label,
  },
  iv_low: {
    title: '平值隐波创日内新低',
    meaning: '平值隐含波动率低于当日此前观测值，不等于期权价格低于合理价值。',
    fallback: '该位',
  },
  open_snap: {
    title: '开盘基准快照',
    meaning: '开盘首根 1 分钟快照，作为当日起点与后续事件对照的基准。',
    fallback: '该位',
  },
};

const UNKNOWN_MEANING = '接口返回的事件类型尚未对应页面解释，可查看原始记录。';

export interface EventCopy {
  title: string;
  /** Where the price stood to the event's level. */
  conclusion: string | null;
  meaning: string;
  /** As the service recorded it. */
  sourceNote: string | null;
}

/** What an event is set against. Without it nothing is concluded. */
export interface EventContext {
  spot: number | null;
  /** Of the trading day whose events these are. */
  sessionBars: readonly ChartBar[];
}

export function resolveLevelLabel(kind: string, level: number | null | undefined): string | null {
  const name = isEventKind(kind) ? KIND_META[kind].level : undefined;
  return name && isFiniteNumber(level) ? `${name} ${level}` : null;
}

/** So near counts as at the level: 0.15 %. */
const MAGNET_BAND_PCT = 0.0015;

export function relToLevel(price: number, level: number): -1 | 0 | 1 {
  const distance = price - level;
  // A hair more than the band is what arithmetic leaves of a price on its edge.
  const band = Math.abs(level) * MAGNET_BAND_PCT * (1 + 1e-9);
  return distance > band ? 1 : distance < -band ? -1 : 0;
}

const PLACES = { '-1': '下方', '0': '附近（±0.15%）', '1': '上方' } as const;

/** Where the price that the anchor names stood to the level; without a level the anchor alone. */
export function buildConclusion(
  levelLabel: string | null,
  anchorLabel: string | null,
  relation: -1 | 0 | 1 | null,
): string | null {
  if (!anchorLabel || !levelLabel || relation === null) return anchorLabel;
  return `${anchorLabel}，位于 ${levelLabel} ${PLACES[relation]}`;
}

const AHEAD_BARS = 5;

/** The close some bars after an event, or the last one; none when the event lies after all bars. */
export function closeAfterEventTs(bars: readonly ChartBar[], ts: string): number | null {
  const minute = tsTradingMin(ts);
  const next = bars.findIndex(({ time }) => tradingMinOf(time) > minute);
  if (next < 0) return null;
  return bars[Math.min(next + AHEAD_BARS, bars.length - 1)]?.close ?? null;
}

/** `isHistorical`: the context's price is a close after the event, not the present one. */
export function eventCopy(event: GexEvent, context: EventContext | null, isHistorical = false): EventCopy {
  const { kind, level, note } = event;
  const texts = isEventKind(kind) ? KIND_META[kind] : { title: kind, meaning: UNKNOWN_MEANING, fallback: '' };
  const label = resolveLevelLabel(kind, level);
  const fill = (template: string) => template.replaceAll('{level}', () => label ?? texts.fallback);
  const spot = context?.spot ?? null;
  const anchor = spot === null ? null : `${isHistorical ? '事后参考收盘' : '当前参考价'} ${spot}`;
  const relation = spot === null || !isFiniteNumber(level) ? null : relToLevel(spot, level);
  return {
    title: fill(texts.title),
    conclusion: buildConclusion(label, anchor, relation),
    meaning: fill(texts.meaning),
    sourceNote: note || null,
  };
}

/** All that is said of an event, wherever it is shown: against a later close as soon as there is one. */
export function anchoredEventCopy(event: GexEvent, context: EventContext | null): EventCopy {
  const later = context ? closeAfterEventTs(context.sessionBars, event.ts) : null;
  if (!context || later === null) return eventCopy(event, context);
  return eventCopy(event, { ...context, spot: later }, true);
}
