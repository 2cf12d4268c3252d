import { useStrategyBuilderContext } from '../session/builder-context';
import { PayoffView } from './PayoffView';
import { ProfitTable } from './ProfitTable';

/** What the strategy is worth, as a table or as a chart. */
export function BuilderView() {
  const { contentRef, viewConfig, tableData } = useStrategyBuilderContext();
  const { mode, outputType, priceFormat, optionDecimals } = viewConfig;
  if (mode === 'chart') return <PayoffView />;
  return (
    <div ref={contentRef} className="min-h-88 flex-1 overflow-x-auto">
      {tableData && (
        <ProfitTable
          {...tableData}
          outputType={outputType}
          priceFormat={priceFormat}
          optionDecimals={optionDecimals}
        />
      )}
    </div>
  );
}
