/*
 * Joins the 2D grid widget's body to the product selector shown in its header, with the shape
 * checked by `satisfies`.
 */
import type { WidgetView } from '../../ground/desk/catalogue/widget-view';
import { AnalysisProductSelector } from '../../shared/market-parts/AnalysisProductSelector';
import { Volatility2DGridWidget } from './grid-widget/Volatility2DGridWidget';

export default { Body: Volatility2DGridWidget, HeaderActions: AnalysisProductSelector } satisfies WidgetView;
