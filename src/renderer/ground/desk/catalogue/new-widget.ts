import { mergeWidgetConfig } from '../tabs/widget-members';
import type { WidgetConfig } from '../tabs/workspace-tab';
import { findWidgetFacts } from './widget-catalogue';

export const createWidgetId = (): string => `w_${crypto.randomUUID()}`;

/** The type's default config with the given values laid over it. */
export const resolveWidgetConfig = (type: string, config?: WidgetConfig): WidgetConfig =>
  mergeWidgetConfig(findWidgetFacts(type)?.defaultConfig, config);
