/*
 * Joins the body and the header actions of the chart into one widget view; `satisfies` checks the
 * shape and keeps the exact types.
 */
import type { WidgetView } from '@/renderer/workspace/catalogue/widget-view';
import { KlineChartHeaderActions } from './widget/KlineChartHeaderActions';
import { KlineChartWidget } from './widget/KlineChartWidget';

export default {
  Body: KlineChartWidget,
  HeaderActions: KlineChartHeaderActions,
} satisfies WidgetView;
