import type { WidgetView } from '@/renderer/workspace/catalogue/widget-view';
import { AccountSummaryWidget } from './account/AccountSummaryWidget';

export default { Body: AccountSummaryWidget } satisfies WidgetView;
