/*
 * Registers the volatility grid as a widget, with the product selector in its header.
 */
import { AnalysisProductSelector } from '../market-parts/AnalysisProductSelector';
import type { WidgetView } from '../workspace/catalogue/widget-view';
import { Volatility2DGridWidget } from './grid-widget/Volatility2DGridWidget';

export default { Body: Volatility2DGridWidget, HeaderActions: AnalysisProductSelector } satisfies WidgetView;
