import { buildSymbolNames } from '@/http/deviations/deviation-queries';
import type {
  DeviationFlagCode,
  DevlensDetector,
  DevlensEpisode,
  DevlensFlagDefinition,
} from '@/http/deviations/deviations-contract';
import { formatTime } from '@/shared-core/clock';
import { isFiniteNumber } from '@/shared-core/format/numbers';

const DETECTOR_LABELS: Readonly<Record<string, string>> = {
  single_leg_intrinsic: '单合约内在价值检查',
  vertical_spread: '垂直价差定价检查',
  butterfly_convexity: '蝶式组合定价检查',
};

export const FLAG_LABELS: Readonly<Record<DeviationFlagCode, string>> = {
  low_liq: '成交条件较弱',
  suspect_basis: '期现价差影响',
  ask_driven: '买卖价差影响',
  fee_provisional: '费率待核',
};

/** In the order in which an event shows them. */
export const FLAGS = Object.keys(FLAG_LABELS) as DeviationFlagCode[];

export const FLAG_EXPLANATIONS: Readonly<Record<DeviationFlagCode, string>> = {
  low_liq: '买卖报价差较大，或持仓量较少、缺失；需要核对实际盘口和数量。',
  suspect_basis: '期权按现货指数结算，计算却参考对应期货价格；期货与指数的价差会影响这条定价边界是否成立。',
  ask_driven: '偏差可能来自买卖报价差：按买入卖一、卖出买一计算超出边界，但按中间价计算未超出。',
  fee_provisional: '当前采用的手续费率尚未逐品种核实，费用和扣费后的偏差金额可能调整。',
};

export const detectorLabel = (id: string, catalogName?: string | null): string =>
  DETECTOR_LABELS[id] ?? catalogName ?? id;

/** The service's own name of a kind of check, for one that this page doesn't know. */
export const detectorNameOf = (detectors: readonly DevlensDetector[] = [], id: string) =>
  detectorLabel(id, detectors.find((detector) => detector.id === id)?.name_zh);

export const flagExplanation = (code: DeviationFlagCode, definition?: DevlensFlagDefinition): string =>
  [FLAG_EXPLANATIONS[code], definition?.meaning_zh, definition?.trigger_zh].filter(Boolean).join(' ');

export type SymbolNames = ReadonlyMap<string, string>;

/** The names that the rest of the app uses go before the scanner's own. */
export const mergeSymbolNames = (devlensNames: SymbolNames, aliasByProductUnd: SymbolNames): SymbolNames =>
  buildSymbolNames([...devlensNames, ...aliasByProductUnd]);

export const symbolName = ({ sym }: Pick<DevlensEpisode, 'sym'>, names: SymbolNames): string =>
  names.get(sym.trim().toLowerCase()) ?? '';

export function seriesLabel(episode: Pick<DevlensEpisode, 'sym' | 'series'>, names: SymbolNames): string {
  return [symbolName(episode, names), episode.series].filter(Boolean).join(' ');
}

const CURRENCY = new Intl.NumberFormat('zh-CN', { style: 'currency', currency: 'CNY' });
const NUMBER = new Intl.NumberFormat('zh-CN', { maximumFractionDigits: 2 });

export const money = (value: unknown) => (isFiniteNumber(value) ? CURRENCY.format(value) : '—');
export const number = (value: unknown) => (isFiniteNumber(value) ? NUMBER.format(value) : '—');
export const seconds = (value: unknown) => (isFiniteNumber(value) ? `${NUMBER.format(value)}s` : '—');
export const percent = (fraction: unknown) =>
  isFiniteNumber(fraction) ? `${NUMBER.format(fraction * 100)}%` : '—';
export const bjTime = (ms: unknown) => (isFiniteNumber(ms) ? formatTime(ms, 'MM/DD HH:mm:ss') : '—');
