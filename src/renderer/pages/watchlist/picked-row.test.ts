// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, test } from 'vitest';
import { usePickedRow } from './use-picked-row';

afterEach(cleanup);

/**
 * Only the three fields by which a pick is followed.
 */
const row = (id: number, symbol: string, instrumentId: string) => ({ id, symbol, instrumentId });
const front = row(1, 'SR', 'SR609');

// The second case changes the id from -5 to 2, so only the symbol links the rows; the third
// empties the contract, which must not clear the pick.
test.each([
  ['at once', [row(2, 'SR:202607', 'SR607')]],
  ['after the service has named the new row', [row(-5, 'SR:202607', 'SR607'), row(2, 'SR:202607', 'SR607')]],
  ['after its contract was looked up anew', [row(2, 'SR:202607', 'SR607'), row(2, 'SR:202607', '')]],
])('the pick goes along with its row to another month: %s', (_when, states) => {
  const { result, rerender } = renderHook(
    ({ rows }) => {
      const [picked, setPicked] = useState('');
      return { picked, pick: usePickedRow(rows, picked, setPicked) };
    },
    { initialProps: { rows: [front, states[0]!] } },
  );
  act(() => result.current.pick(states[0]!));
  for (const state of states) rerender({ rows: [front, state] });
  expect(result.current.picked).toBe('SR607');
  rerender({ rows: [front, row(2, 'SR:202609', 'SR609')] });
  expect(result.current.picked).toBe('SR609');
  // The front row also holds SR609 and stands first. Reaching SR611 proves that the pick stayed
  // with row 2 instead of jumping to its twin.
  rerender({ rows: [front, row(2, 'SR:202611', 'SR611')] });
  expect(result.current.picked).toBe('SR611');
});
