/*
 * Joins the 3D widget's body to the product selector in its header, checked against `WidgetView`.
 */
import type { WidgetView } from '../../ground/desk/catalogue/widget-view';
import { AnalysisProductSelector } from '../../shared/market-parts/AnalysisProductSelector';
import { Volatility3DWidget } from './widget/Volatility3DWidget';

export default { Body: Volatility3DWidget, HeaderActions: AnalysisProductSelector } satisfies WidgetView;
