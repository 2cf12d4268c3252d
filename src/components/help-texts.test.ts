/*
 * Checks that the tooltip texts have an entry for each displayed greek, under a strategy_ prefix,
 * and each normal metric.
 */
import { expect, it } from 'vitest';
import { GREEK_DISPLAY_ORDER, NORMAL_METRIC_TOOLTIP_KEYS } from '@/strategy-core';
import { TooltipContents } from './help-texts';

it('explains every metric of a strategy', () => {
  const greeks = GREEK_DISPLAY_ORDER.map((greek) => `strategy_${greek}`);
  for (const key of [...greeks, ...Object.values(NORMAL_METRIC_TOOLTIP_KEYS)]) {
    // The key doubles as the failure message, naming the missing text.
    expect(TooltipContents, key).toHaveProperty(key);
  }
});
