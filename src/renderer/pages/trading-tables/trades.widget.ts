/*
 * Describes the trades widget as plain data, importing no component: its default size 7 by 6,
 * minimum 5 by 4, and emitting instrument role.
 */
import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'trades',
  order: 7,
  label: '成交',
  description: '成交记录',
  categories: ['trading'],
  icon: 'trades',
  preview: 'trades-preview',
  requiresTradingSession: true,
  defaultSize: { w: 7, h: 6 },
  minSize: { w: 5, h: 4 },
  instrumentLink: { role: 'emit-instrument' },
} satisfies WidgetFacts;
