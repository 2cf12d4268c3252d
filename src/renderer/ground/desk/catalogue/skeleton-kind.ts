import type { WidgetConfig } from '../tabs/workspace-tab';

export type WidgetSkeletonKind = 'chart' | 'table' | 'block';

const KINDS: Readonly<Record<string, WidgetSkeletonKind>> = {
  chart: 'chart',
  advancedChart: 'chart',
  positions: 'table',
  combinationPositions: 'table',
  orders: 'table',
  trades: 'table',
  optionChain: 'table',
  infoRate: 'table',
  watchlist: 'table',
  accountSummary: 'block',
  ladderOrder: 'block',
  volatility2dGrid: 'block',
  volatility3d: 'block',
  strikePosition: 'block',
  futurePositionRank: 'block',
};

/** These two can be switched between a table and a chart. */
const SWITCHABLE = ['positionRisk', 'volatilityOptionChain'];

/** The rough shape of a widget; undefined for a type without one. */
export function getWidgetSkeletonKind(
  type: string,
  config: WidgetConfig = {},
): WidgetSkeletonKind | undefined {
  if (SWITCHABLE.includes(type)) return config.viewMode === 'table' ? 'table' : 'block';
  return Object.hasOwn(KINDS, type) ? KINDS[type] : undefined;
}
