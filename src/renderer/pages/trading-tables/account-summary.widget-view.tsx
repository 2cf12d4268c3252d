import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import { AccountSummaryWidget } from './account/AccountSummaryWidget';

export default { Body: AccountSummaryWidget } satisfies WidgetView;
