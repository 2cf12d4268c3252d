import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'futurePositionRank',
  order: 17,
  label: '期货会员持仓',
  description: '期货会员净多、净空、多单和空单排名',
  categories: ['analysis'],
  icon: 'positions',
  preview: 'future-position-rank-preview',
  requiresTradingSession: false,
  defaultSize: { w: 6, h: 12 },
  minSize: { w: 4, h: 8 },
  instrumentLink: { role: 'bidirectional', needsNoContract: true },
} satisfies WidgetFacts;
