import { useMemo } from 'react';
import { sortedPositions } from '../../trading/positions/sorted-positions';
import { useCtpTradingState } from '../../trading/provider/hooks';

/** How much the user holds of the contract; of two positions in it the long one. */
export function HeldLots({ instrumentId }: { instrumentId: string }) {
  const positions = useCtpTradingState((state) => state.positions);
  const combines = useCtpTradingState((state) => state.positionCombines);
  const held = useMemo(
    () =>
      sortedPositions(positions).find((position) => position.instrumentId === instrumentId) ??
      // Some counters tell of a combination in its details alone.
      combines.find((detail) => detail.combInstrumentId === instrumentId),
    [positions, combines, instrumentId],
  );
  return held && <span>持仓 {held.position}</span>;
}
