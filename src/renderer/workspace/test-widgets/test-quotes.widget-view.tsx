import { WidgetProductSelector } from '../../products/selector/WidgetProductSelector';
import type { WidgetView } from '../catalogue/widget-view';
import { TestQuotes } from './TestQuotes';

export default {
  Body: TestQuotes,
  HeaderActions: WidgetProductSelector,
  headerActionsPlacement: 'title',
} satisfies WidgetView;
