import { useStrategyBuilderContext } from '../session/builder-context';
import { SimulatedProfitButton } from './SimulatedProfitButton';

/** What can be done with the strategy. */
export function BuilderActions() {
  const { getSaveTradeData } = useStrategyBuilderContext();
  return (
    <div className="flex items-center gap-2">
      <SimulatedProfitButton getDialogData={getSaveTradeData} />
    </div>
  );
}
