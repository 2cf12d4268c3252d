import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'positions',
  order: 3,
  label: '持仓列表',
  description: '当前持仓列表',
  categories: ['trading'],
  icon: 'positions',
  preview: 'positions-preview',
  requiresTradingSession: true,
  defaultSize: { w: 7, h: 6 },
  minSize: { w: 5, h: 4 },
  instrumentLink: { role: 'emit-instrument' },
} satisfies WidgetFacts;
