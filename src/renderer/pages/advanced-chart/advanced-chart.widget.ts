import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'advancedChart',
  order: 2,
  label: '高级图表',
  description: '高级图表',
  categories: ['market'],
  icon: 'chart',
  preview: 'advanced-chart-preview',
  requiresTradingSession: true,
  defaultSize: { w: 10, h: 10 },
  minSize: { w: 6, h: 8 },
  instrumentLink: { role: 'bidirectional' },
} satisfies WidgetFacts;
