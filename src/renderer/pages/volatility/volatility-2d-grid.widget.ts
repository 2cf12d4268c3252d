/*
 * Describes the 2D overview widget to the desk's catalogue as plain data; only a type is imported,
 * so reading it loads no component.
 */
import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'volatility2dGrid',
  order: 13,
  label: '波动率 2D 总览',
  description: '期限结构与各到期月波动率总览',
  categories: ['analysis'],
  icon: 'chart',
  preview: 'volatility-2d-grid-preview',
  requiresTradingSession: false,
  defaultSize: { w: 6, h: 18 },
  minSize: { w: 4, h: 4 },
  instrumentLink: { role: 'bidirectional', needsNoContract: true },
} satisfies WidgetFacts;
