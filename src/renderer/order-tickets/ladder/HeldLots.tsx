import { useMemo } from 'react';
import { sortedPositions } from '../../trading/positions/sorted-positions';
import { useCtpTradingState } from '../../trading/provider/hooks';

/** How much the user holds of the contract; of two positions in it the long one. */
export function HeldLots({ instrumentId }: { instrumentId: string }) {
  const positions = useCtpTradingState((state) => state.positions);
  const held = useMemo(
    () => sortedPositions(positions).find((position) => position.instrumentId === instrumentId),
    [positions, instrumentId],
  );
  return held && <span>持仓 {held.position}</span>;
}
