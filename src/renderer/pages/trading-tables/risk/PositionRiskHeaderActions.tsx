import { TableChartViewTabs } from '@/components/navigation/TableChartViewTabs';
import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
import type { WidgetConfig } from '../../../ground/desk/tabs/workspace-tab';
import { AnalysisProductSelector } from '../../../shared/market-parts/AnalysisProductSelector';
import { readPositionRiskViewMode } from './risk-config';

/** The curve is that of one product, over all its months; the table shows them all. */
const shouldShowProductSelector = (config: WidgetConfig) => readPositionRiskViewMode(config) === 'chart';

export function PositionRiskViewModeHeaderActions(props: WidgetControlProps) {
  const { config, onConfigChange, grouped } = props;
  return (
    <>
      <TableChartViewTabs
        viewMode={readPositionRiskViewMode(config)}
        onChange={(viewMode) => onConfigChange({ ...config, viewMode })}
      />
      {grouped && <PositionRiskEndHeaderActions {...props} />}
    </>
  );
}

export const PositionRiskEndHeaderActions = (props: WidgetControlProps) =>
  shouldShowProductSelector(props.config) && <AnalysisProductSelector {...props} />;
