import { formatStrategyDisplayName } from '@/strategy-core/display/strategy-names';

interface TicketLeg {
  readonly expirationLabel?: string;
  readonly strike?: number | string | null;
}

interface StrategyTitle {
  readonly productAlias: string;
  readonly strategyLabel: string;
}

/** 沪铜:2606 牛市价差 75000/76000 */
export function formatStrategyTicketTitle(legs: readonly TicketLeg[], title: StrategyTitle): string {
  return formatStrategyDisplayName(
    title.productAlias,
    legs.map((leg) => leg.expirationLabel ?? ''),
    title.strategyLabel,
    legs.flatMap((leg) => leg.strike ?? []),
  );
}
