import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'combinationPositions',
  order: 4,
  label: '组合持仓',
  description: '组合合约持仓与盈亏',
  categories: ['trading'],
  icon: 'positions',
  preview: 'combination-positions-preview',
  requiresTradingSession: true,
  defaultSize: { w: 8, h: 6 },
  minSize: { w: 6, h: 4 },
  instrumentLink: { role: 'emit-instrument' },
} satisfies WidgetFacts;
