import { useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { WatchlistRow } from '../../shared/watchlist/model/watchlist-row';

type Row = Pick<WatchlistRow, 'id' | 'symbol' | 'instrumentId'>;

/**
 * A row that is turned to another month takes the pick along: the keys trade what is lit. Returns how a row is picked,
 * where two may stand for the same contract.
 */
export function usePickedRow(
  rows: readonly Row[],
  picked: string,
  setPicked: (instrumentId: string) => void,
): (row: Row) => void {
  const pickedRow = useRef<Row>(undefined);
  const followMonth = useEffectEvent(setPicked);
  useLayoutEffect(() => {
    const known = pickedRow.current?.instrumentId === picked ? pickedRow.current : undefined;
    const row =
      rows.find(({ id }) => id === known?.id) ??
      // One that was just added has its lasting id only from the service's answer on.
      rows.find(({ symbol }) => symbol === known?.symbol) ??
      rows.find(({ instrumentId }) => instrumentId === picked);
    if (!row?.instrumentId) return;
    pickedRow.current = row;
    if (row.instrumentId !== picked) followMonth(row.instrumentId);
  }, [rows, picked]);
  return (row) => {
    pickedRow.current = row;
    setPicked(row.instrumentId);
  };
}
