/*
 * Describes the ladder widget to the desk as plain data: its label, sizes, first config and link
 * to an instrument. `satisfies` checks the shape and leaves the literal types as written.
 */
import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'ladderOrder',
  order: 9,
  label: '闪电下单',
  description: '点击价格档位快速下单',
  categories: ['trading'],
  icon: 'orders',
  preview: 'ladder-order-preview',
  requiresTradingSession: true,
  defaultSize: { w: 5, h: 10 },
  minSize: { w: 4, h: 10 },
  defaultConfig: {
    volume: 1,
    priceMode: 'opponent',
    offset: 'OPEN',
    hedgeFlag: 'SPECULATION',
    timeInForce: 'GFD',
  },
  instrumentLink: { role: 'receive-only', configKey: 'selectedInstrumentId' },
} satisfies WidgetFacts;
