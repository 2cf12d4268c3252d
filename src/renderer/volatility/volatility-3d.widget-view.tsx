import { VolatilityProductSelector } from '../market-parts/VolatilityProductSelector';
import type { WidgetControlProps, WidgetView } from '../workspace/catalogue/widget-view';
import { Volatility3DWidget } from './widget/Volatility3DWidget';

const HeaderActions = (props: WidgetControlProps) => (
  <VolatilityProductSelector {...props} showExpiration={false} />
);

export default { Body: Volatility3DWidget, HeaderActions } satisfies WidgetView;
