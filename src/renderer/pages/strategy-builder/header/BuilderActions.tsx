import { AddContractButton } from '../legs/AddContractButton';
import { StrategyOrderAction } from '../order/StrategyOrderAction';
import { useStrategyBuilderContext } from '../session/builder-context';
import { SimulatedProfitButton } from './SimulatedProfitButton';

/** What can be done with the strategy. */
export function BuilderActions() {
  const { getSaveTradeData, handleAddOption, newLegMonth } = useStrategyBuilderContext();
  return (
    <div className="flex items-center gap-2">
      <AddContractButton month={newLegMonth} onSelect={handleAddOption} />
      <StrategyOrderAction />
      <SimulatedProfitButton getDialogData={getSaveTradeData} />
    </div>
  );
}
