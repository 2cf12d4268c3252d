import { useMemo } from 'react';
import { isEquityItem, isOptionItem } from '@/strategy-core/strategy/item-kinds';
import { EquityPositionDisplay } from './legs/EquityPositionDisplay';
import { StrikeSelector } from './ruler/StrikeSelector';
import { useStrategyBuilderContext } from './session/builder-context';

/** The legs on the underlying, and the options on their ruler. */
export function BuilderLegs() {
  const { strategyState, marketDataDto, ...builder } = useStrategyBuilderContext();
  const { openItems, strikeMaps, underlyingPrice } = strategyState;
  // Open interest comes with the market, not with a change of legs.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  const strikes = useMemo(
    () =>
      [...strikeMaps].map(([strike, { call, put }]) => ({
        strike,
        calls: call.quote.oi,
        puts: put.quote.oi,
      })),
    [strikeMaps, marketDataDto],
  );
  return (
    <>
      <EquityPositionDisplay
        equityItems={openItems.filter(isEquityItem)}
        onDeleteItem={builder.handleRemoveStrategyItem}
        onEquityQuantityChange={builder.handleEquityQuantityChange}
        onEquityBasisChange={builder.handleOptionBasisChange}
      />
      {strikes.length > 0 && (
        <StrikeSelector
          strikes={strikes}
          openOptions={openItems.filter(isOptionItem)}
          activeExpiration={builder.activeExpiration}
          newLegMonth={builder.newLegMonth}
          underlyingPrice={underlyingPrice}
          availableExpirations={builder.optionExpirationChoices}
          onAddOption={builder.handleAddOption}
          onOptionStrikesChange={builder.handleOptionStrikesChange}
          onOptionQuantityChange={builder.handleOptionQuantityChange}
          onOptionBasisChange={builder.handleOptionBasisChange}
          onSwitchOptionType={builder.handleSwitchOptionType}
          onOptionExpirationChange={builder.handleOptionExpirationChange}
          onRemoveOption={builder.handleRemoveStrategyItem}
        />
      )}
    </>
  );
}
