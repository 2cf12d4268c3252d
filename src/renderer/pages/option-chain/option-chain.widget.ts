/*
 * Holds plain facts about the option chain widget; it may shrink from 8 to 6 in width, but not
 * below its default height.
 */
import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'optionChain',
  order: 10,
  label: 'T型报价',
  description: '期权合约链',
  categories: ['market'],
  icon: 'orders',
  preview: 'option-chain-preview',
  requiresTradingSession: true,
  defaultSize: { w: 8, h: 8 },
  minSize: { w: 6, h: 8 },
  instrumentLink: { role: 'bidirectional', needsNoContract: true },
} satisfies WidgetFacts;
