import type { WidgetView } from '../catalogue/widget-view';
import { TestQuotes } from './TestQuotes';

export default { Body: TestQuotes } satisfies WidgetView;
