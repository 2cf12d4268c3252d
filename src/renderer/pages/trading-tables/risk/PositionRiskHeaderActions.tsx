import { TableChartViewTabs } from '@/components/navigation/TableChartViewTabs';
import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
import type { WidgetConfig } from '../../../ground/desk/tabs/workspace-tab';
import { WidgetProductSelector } from '../../../shared/products/selector/WidgetProductSelector';
import { readPositionRiskViewMode } from './risk-config';

/** The curve is that of one product; the table shows them all. */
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

export const PositionRiskEndHeaderActions = ({ config, instrumentLink, widgetId }: WidgetControlProps) =>
  shouldShowProductSelector(config) && (
    <WidgetProductSelector instrumentLink={instrumentLink} widgetId={widgetId} />
  );
