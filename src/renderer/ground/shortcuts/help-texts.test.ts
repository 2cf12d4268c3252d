import { expect, it } from 'vitest';
import { GREEK_DISPLAY_ORDER } from '@/strategy-core/display/greek-tables';
import { NORMAL_METRIC_TOOLTIP_KEYS } from '@/strategy-core/display/strategy-metrics';
import { TooltipContents } from './help-texts';

it('explains every metric of a strategy', () => {
  const greeks = GREEK_DISPLAY_ORDER.map((greek) => `strategy_${greek}`);
  for (const key of [...greeks, ...Object.values(NORMAL_METRIC_TOOLTIP_KEYS)]) {
    expect(TooltipContents, key).toHaveProperty(key);
  }
});
