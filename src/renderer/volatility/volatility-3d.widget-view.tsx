/*
 * Registers the volatility surface as a widget, with the product selector in its header.
 */
import { AnalysisProductSelector } from '../market-parts/AnalysisProductSelector';
import type { WidgetView } from '../workspace/catalogue/widget-view';
import { Volatility3DWidget } from './widget/Volatility3DWidget';

export default { Body: Volatility3DWidget, HeaderActions: AnalysisProductSelector } satisfies WidgetView;
