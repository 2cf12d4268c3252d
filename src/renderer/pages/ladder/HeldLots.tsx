import { useMemo } from 'react';
import type { Direction } from '@/ctp-trading/vocabulary/directions';
import { useCtpTradingState } from '../../shared/trading/provider/hooks';

/** How much the user holds of the contract: long lots, then short ones with a minus. */
export function HeldLots({ instrumentId }: { instrumentId: string }) {
  const positions = useCtpTradingState((state) => state.positions);
  const combines = useCtpTradingState((state) => state.positionCombines);
  const sides = useMemo(() => {
    const own = Object.values(positions)
      // A counter goes on reporting the side that was closed.
      .filter(({ instrumentId: id, position }) => id === instrumentId && position > 0)
      .map(({ posDirection, position }) => ({ direction: posDirection, position }));
    // Some counters tell of a combination in its details alone.
    const held = own.length > 0 ? own : combines.filter((detail) => detail.combInstrumentId === instrumentId);
    const lotsOf = (side: Direction) =>
      held.reduce((sum, { direction, position }) => sum + (direction === side ? position : 0), 0);
    return [lotsOf('LONG'), -lotsOf('SHORT')].filter((lots) => lots !== 0);
  }, [positions, combines, instrumentId]);
  return sides.length > 0 && <span>持仓 {sides.join(' / ')}</span>;
}
