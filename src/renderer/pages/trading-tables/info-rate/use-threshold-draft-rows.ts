/*
 * Holds the dialog's rows while they are edited. Changes go through functional updates, so several
 * in a row build on each other and the memoized callbacks need no dependencies.
 */
import { useCallback, useState } from 'react';
import type { Exchange } from '@/ctp-trading/records/catalog';
import type { ThresholdDraftRow } from './threshold-draft';
import { makeDraftId } from './threshold-rules';

export type UpdateDraftRow = <Key extends keyof ThresholdDraftRow>(
  id: string,
  key: Key,
  value: ThresholdDraftRow[Key],
) => void;

export function useThresholdDraftRows(
  exchanges: readonly Exchange[],
  getInitialRows: () => readonly ThresholdDraftRow[],
) {
  // The function itself is handed to useState, which calls it for the first render only; rules
  // that arrive later do not overwrite edits.
  const [rows, setRows] = useState(getInitialRows);
  const updateRow: UpdateDraftRow = useCallback((id, key, value) => {
    // Products belong to their exchange.
    const change = { [key]: value, ...(key === 'exchangeId' && { productId: '' }) };
    setRows((current) => current.map((row) => (row.id === id ? { ...row, ...change } : row)));
  }, []);
  const removeRule = useCallback(
    (id: string) => setRows((current) => current.filter((row) => row.id !== id)),
    [],
  );
  const addRule = () => {
    const exchangeId = exchanges[0]?.exchangeId ?? '';
    // A new row has no product, so it counts as incomplete until one is chosen.
    const row: ThresholdDraftRow = {
      id: makeDraftId(),
      exchangeId,
      productId: '',
      indicator: 'order_count',
      op: '>',
      threshold: '100',
    };
    setRows((current) => [...current, row]);
  };
  return { rows, setRows, updateRow, addRule, removeRule };
}
