import { lazy, Suspense } from 'react';
import { currencyOf } from '@/shared-core/format/currency';
import { AddContractButton } from '../legs/AddContractButton';
import { StrategyOrderAction } from '../order/StrategyOrderAction';
import { useStrategyBuilderContext } from '../session/builder-context';
import { SimulatedProfitButton } from './SimulatedProfitButton';

const SaveTradeButton = lazy(() => import('../save/SaveTradeButton'));

interface Props {
  hideSaveTrade: boolean;
}

/** What can be done with the strategy, once it is there. */
export function StrategyBuilderActions({ hideSaveTrade }: Props) {
  const builder = useStrategyBuilderContext();
  const { currentStrategy, isInitialized, getSaveTradeData, getStrategyName } = builder;
  const getStrategy = () => (currentStrategy ? getSaveTradeData() : undefined);
  return (
    <div className="flex items-center gap-2">
      <AddContractButton
        month={builder.newLegMonth}
        disabled={!isInitialized}
        onSelect={builder.handleAddOption}
      />
      <StrategyOrderAction />
      {!hideSaveTrade && (
        <Suspense>
          <SaveTradeButton
            getSaveTradeSpec={getStrategy}
            getStrategyName={getStrategyName}
            currency={currencyOf(builder.activeProfile)}
          />
        </Suspense>
      )}
      <SimulatedProfitButton disabled={!isInitialized} getDialogData={getStrategy} />
    </div>
  );
}
