import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'strikePosition',
  order: 16,
  label: '行权价持仓',
  description: '按行权价汇总当前品种的期权持仓',
  categories: ['trading', 'analysis'],
  icon: 'positions',
  preview: 'strike-position-preview',
  requiresTradingSession: true,
  defaultSize: { w: 5, h: 6 },
  minSize: { w: 4, h: 5 },
  instrumentLink: { role: 'bidirectional', needsNoContract: true },
} satisfies WidgetFacts;
