import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'positionRisk',
  order: 5,
  label: '持仓风险',
  description: '实时 Greeks 敞口与持仓盈亏',
  categories: ['trading'],
  icon: 'positions',
  preview: 'position-risk-preview',
  requiresTradingSession: true,
  defaultSize: { w: 8, h: 7 },
  minSize: { w: 6, h: 5 },
  defaultConfig: { instrumentLinkEnabled: false, expandedUnderlyingIds: [], viewMode: 'table' },
  instrumentLink: { role: 'bidirectional' },
} satisfies WidgetFacts;
