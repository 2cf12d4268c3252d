import { AnalysisProductSelector } from '../market-parts/AnalysisProductSelector';
import type { WidgetControlProps, WidgetView } from '../workspace/catalogue/widget-view';
import { Volatility2DGridWidget } from './grid-widget/Volatility2DGridWidget';

const HeaderActions = (props: WidgetControlProps) => (
  <AnalysisProductSelector {...props} showExpiration={false} />
);

export default { Body: Volatility2DGridWidget, HeaderActions } satisfies WidgetView;
