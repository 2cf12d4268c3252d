import { AnalysisProductSelector } from '../market-parts/AnalysisProductSelector';
import type { WidgetControlProps, WidgetView } from '../workspace/catalogue/widget-view';
import { Volatility3DWidget } from './widget/Volatility3DWidget';

const HeaderActions = (props: WidgetControlProps) => (
  <AnalysisProductSelector {...props} showExpiration={false} />
);

export default { Body: Volatility3DWidget, HeaderActions } satisfies WidgetView;
