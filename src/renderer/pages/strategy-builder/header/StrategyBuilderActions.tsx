import { lazy, Suspense } from 'react';
import { AddContractButton } from '../legs/AddContractButton';
import { StrategyOrderAction } from '../order/StrategyOrderAction';
import { useStrategyBuilderContext } from '../session/builder-context';
import { SimulatedProfitButton } from './SimulatedProfitButton';

const SaveTradeButton = lazy(() => import('../save/SaveTradeButton'));

interface Props {
  hideSaveTrade: boolean;
}

/** What can be done with the strategy. */
export function StrategyBuilderActions({ hideSaveTrade }: Props) {
  const { currentStrategy, getSaveTradeData, getStrategyName, handleAddOption, newLegMonth } =
    useStrategyBuilderContext();
  const getStrategy = () => (currentStrategy ? getSaveTradeData() : undefined);
  return (
    <div className="flex items-center gap-2">
      <AddContractButton month={newLegMonth} onSelect={handleAddOption} />
      <StrategyOrderAction />
      {!hideSaveTrade && (
        <Suspense>
          <SaveTradeButton getSaveTradeSpec={getStrategy} getStrategyName={getStrategyName} />
        </Suspense>
      )}
      <SimulatedProfitButton getDialogData={getStrategy} />
    </div>
  );
}
