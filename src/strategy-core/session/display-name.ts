import { formatStrategyDisplayName, resolveExpirationLabel } from '../display/strategy-names';
import type { OptionLeg } from '../legs/leg-types';
import { saveStrategyUtils } from '../records/order-items';
import type { Strategy } from '../strategy/strategy';
import type { SessionProfile } from './session-types';

/** 沪铜:250625 看涨牛市价差 75000/76000 */
export function buildStrategyDisplayName(
  strategy: Strategy,
  profile: SessionProfile | null | undefined,
  optionLegs: readonly Pick<OptionLeg, 'productUnd'>[],
): string {
  const fallback = profile?.productUnd ?? '';
  const source = optionLegs[0]?.productUnd || fallback;
  const labels =
    strategy.openOptions.length > 0
      ? strategy.openOptions.map(({ instrument }) =>
          resolveExpirationLabel(instrument.series.expiration.string, profile?.availableExpirations),
        )
      : [strategy.earliestSeries?.value.replace(`${source}:`, '') ?? ''];
  return formatStrategyDisplayName(
    profile?.productAlias || fallback,
    labels,
    saveStrategyUtils.getStrategyDefinitionLabel(strategy),
    saveStrategyUtils.getStrategyOpenOptionStrikes(strategy),
  );
}
