import { useMemo } from 'react';
import { sortedPositions } from '../../shared/trading/positions/sorted-positions';
import { useCtpTradingState } from '../../shared/trading/provider/hooks';

/** How much the user holds of the contract; of two positions in it the long one. */
export function HeldLots({ instrumentId }: { instrumentId: string }) {
  const positions = useCtpTradingState((state) => state.positions);
  const combines = useCtpTradingState((state) => state.positionCombines);
  const held = useMemo(
    () =>
      // A counter goes on reporting the side that was closed.
      sortedPositions(positions).find(
        ({ instrumentId: id, position }) => id === instrumentId && position > 0,
      ) ??
      // Some counters tell of a combination in its details alone.
      combines.find((detail) => detail.combInstrumentId === instrumentId),
    [positions, combines, instrumentId],
  );
  return held && <span>持仓 {held.position}</span>;
}
