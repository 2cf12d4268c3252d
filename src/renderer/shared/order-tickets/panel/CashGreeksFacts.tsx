import { ActionTip } from '@/components/values/ActionTip';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { GREEK_DISPLAY_ORDER, GREEK_LABELS } from '@/strategy-core/display/greek-tables';
import { TooltipContents } from '../../../ground/shortcuts/help-texts';
import type { CashGreeks } from '../figures/cash-greeks';
import { StrategyFact } from './TicketField';

/** What the whole ticket gains in yuan when the market moves; nothing while a leg is unknown. */
export function CashGreeksFacts({ greeks }: { greeks: CashGreeks }) {
  return GREEK_DISPLAY_ORDER.map((greek) => {
    const value = greeks[greek];
    const name = `$${GREEK_LABELS[greek]}`;
    const tip = TooltipContents[`strategy_${greek}`];
    return (
      <StrategyFact key={greek} label={tip ? <ActionTip trigger={name} content={tip} /> : name}>
        {greeks.complete ? (
          <span style={{ color: getColorByNumberSign(value) }}>
            {value > 0 ? '+' : ''}
            {value.toFixed(1)}
          </span>
        ) : (
          '--'
        )}
      </StrategyFact>
    );
  });
}
