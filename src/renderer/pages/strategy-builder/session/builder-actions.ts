import type { OptionType } from '@/strategy-core/pricing/option-types';
import type { EquityItem } from '@/strategy-core/strategy/equity-item';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import type { StrategyItem } from '@/strategy-core/strategy/strategy-item';
import type { SharedStrategySession } from '../../../shared/payoff/sessions/SharedStrategySession';
import type { SessionViewMode } from '../../../shared/payoff/sessions/session-types';

/** A leg that the user adds. */
export type AddedLeg =
  | { kind: 'equity'; quantity: number }
  | { kind: 'option'; optionType: OptionType; strike?: number | null; quantity: number };

/** Every edit of the builder. What can't be done throws a `StrategySessionError` and changes nothing. */
export function createBuilderActions({ actions, store }: SharedStrategySession) {
  const { runMutation, setView, setIvMultiplier } = actions;
  return {
    handleOptionStrikeChange(item: OptionItem, desiredStrike: number): void {
      runMutation({ type: 'update-option-strike', item, desiredStrike });
    },
    /** Moves several legs at once; one whose new strike isn't listed stays. */
    handleOptionStrikesChange(strikes: ReadonlyMap<OptionItem, number>): void {
      const moves = [...strikes]
        // The sum of a fund's strike and a step misses the listed one by a hair.
        .map(([item, strike]) => [item, Number(strike.toFixed(8))] as const)
        .filter(([item, strike]) => item.instrument.series.strikes.has(strike));
      for (const [item, strike] of moves) item.desiredStrike = strike;
      // One that stands at the ruler's end already keeps the cost that the user typed.
      const items = moves.filter(([item, strike]) => item.strike !== strike).map(([item]) => item);
      runMutation({ type: 'update-batch-option-strike', items });
    },
    handleOptionBasisChange(item: StrategyItem, basis: number): void {
      runMutation({ type: 'update-option-basis', item, basis });
    },
    handleOptionQuantityChange(item: OptionItem, quantity: number): void {
      runMutation({ type: 'update-option-quantity', item, quantity });
    },
    handleEquityQuantityChange(item: EquityItem, quantity: number): void {
      runMutation({ type: 'update-equity-quantity', item, quantity });
    },
    handleSwitchOptionType(item: OptionItem): void {
      runMutation({ type: 'switch-option-type', item });
    },
    handleAddOption(leg: AddedLeg): void {
      if (leg.kind === 'equity') runMutation({ type: 'add-equity', quantity: leg.quantity });
      else runMutation({ ...leg, type: 'add-option' });
    },
    handleRemoveStrategyItem(item: StrategyItem): void {
      runMutation({ type: 'remove-item', item });
    },
    /** The leg in its new month; none when it can't move there. */
    handleOptionExpirationChange(item: OptionItem, newExpirationDate: string): OptionItem | undefined {
      return runMutation({ type: 'update-option-expiration', item, newExpirationDate });
    },
    handleOutputTypeChange(outputType: OutputType): void {
      setView({ outputType });
    },
    handleRangeChange(currentValue: number): void {
      const { view, computed } = store.getState();
      const { min, max } = view.range ?? computed.impliedRange ?? { min: 0, max: 0 };
      setView({ range: { currentValue, min, max } });
    },
    handleIvMultiplierChange: setIvMultiplier,
    handleTimelineIndexChange(timelineIndex: number): void {
      setView({ timelineIndex });
    },
    handleModeChange(mode: SessionViewMode): void {
      setView({ mode });
    },
  };
}
