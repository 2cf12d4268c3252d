import type { WidgetView } from '../../../ground/desk/catalogue/widget-view';
import { WidgetProductSelector } from '../../../shared/products/selector/WidgetProductSelector';
import { TestQuotes } from './TestQuotes';

export default {
  Body: TestQuotes,
  HeaderActions: WidgetProductSelector,
  headerActionsPlacement: 'title',
} satisfies WidgetView;
