import { isFiniteNumber } from '@/shared-core/format/numbers';
import {
  GREEK_DISPLAY_ORDER,
  GREEK_OUTPUT_COLORS,
  GREEK_OUTPUT_TYPE_MAP,
  GREEK_SYMBOLS,
} from '@/strategy-core/display/greek-tables';
import type { LegGreeks } from '../figures/cash-greeks';

/** Δ+0.512 Γ+0.0003 */
export function LegGreeksLine({ greeks }: { greeks: LegGreeks | undefined }) {
  return (
    <div className="flex flex-wrap gap-x-1.5 text-2xs tabular-nums">
      {GREEK_DISPLAY_ORDER.map((greek) => {
        const value = greeks?.[greek];
        const text = isFiniteNumber(value)
          ? `${value >= 0 ? '+' : ''}${value.toFixed(greek === 'gamma' ? 4 : 3)}`
          : '--';
        return (
          <span key={greek}>
            <span style={{ color: GREEK_OUTPUT_COLORS[GREEK_OUTPUT_TYPE_MAP[greek]] }}>
              {GREEK_SYMBOLS[greek]}
            </span>
            {text}
          </span>
        );
      })}
    </div>
  );
}
