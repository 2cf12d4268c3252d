import { DEFAULT_OPTION_FLOW_FILTER_SETTINGS, type OptionFlowFilterSettings } from '../alerts/filter-alerts';
import type { OptionFlowRuleKind } from '../table/labels';

type MoveTypeSwitch = 'showSingleTrade' | 'showPctMove' | 'showRepeatedBurst';

export const MOVE_TYPE_OPTIONS: readonly { key: MoveTypeSwitch; rule: OptionFlowRuleKind }[] = [
  { key: 'showSingleTrade', rule: 'singleTrade' },
  { key: 'showPctMove', rule: 'pctMove' },
  { key: 'showRepeatedBurst', rule: 'repeatedBurst' },
];

/** One kind of alert stays on: without any the page would have nothing to show. */
export function toggleMoveType(
  draft: OptionFlowFilterSettings,
  key: MoveTypeSwitch,
): OptionFlowFilterSettings {
  const hasAnother = MOVE_TYPE_OPTIONS.some((option) => option.key !== key && draft[option.key]);
  return draft[key] && !hasAnother ? draft : { ...draft, [key]: !draft[key] };
}

export const OPTION_SIDE_TAB_PATCH = {
  all: { showCall: true, showPut: true },
  call: { showCall: true, showPut: false },
  put: { showCall: false, showPut: true },
} as const;

export type OptionSideTab = keyof typeof OPTION_SIDE_TAB_PATCH;

export function toOptionSideTabKey({
  showCall,
  showPut,
}: Pick<OptionFlowFilterSettings, 'showCall' | 'showPut'>): OptionSideTab {
  if (showCall === showPut) return 'all';
  return showCall ? 'call' : 'put';
}

/** A threshold set beyond 100 % still fits on the slider. */
export const getPctMoveSliderMax = (minPctMove: number): number =>
  Math.max(100, Math.ceil(minPctMove / 10) * 10);

/** What the settings let pass; a threshold counts only where its kind of alert is shown. */
const rulesOf = (settings: OptionFlowFilterSettings) => [
  toOptionSideTabKey(settings),
  settings.showSingleTrade &&
    (settings.singleTradeMetric === 'premium' ? `${settings.minSinglePremium}元` : settings.minVolume),
  settings.showPctMove && [settings.minPctMove, settings.minPctMovePremium],
  settings.showRepeatedBurst && settings.minBurstPremium,
];

/** The list is another one than at first. */
export const isFilteredByUser = (settings: OptionFlowFilterSettings): boolean =>
  String(rulesOf(settings)) !== String(rulesOf(DEFAULT_OPTION_FLOW_FILTER_SETTINGS));
