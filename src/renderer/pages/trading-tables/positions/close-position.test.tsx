// @vitest-environment happy-dom
import { cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { type MouseEvent, useState } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { DEFAULT_DAY_STATE } from '@/ctp-trading/state/trading-state';
import { samplePosition } from '@/ctp-trading/testing/sample-records';
import { ClosePositionSplitButton } from './ClosePositionSplitButton';
import type { BatchRow } from './model/batch-draft';
import { type CloseVolumeSpec, DEFAULT_CLOSE_VOLUME_SPEC } from './model/close-volume';
import { describeClosedPositions } from './model/closed-positions';
import { useRowSelection } from './use-row-selection';

afterEach(cleanup);

function Row({ onClose }: { onClose: (spec: CloseVolumeSpec) => void }) {
  const [spec, setSpec] = useState<CloseVolumeSpec>(DEFAULT_CLOSE_VOLUME_SPEC);
  return <ClosePositionSplitButton ariaLabel="平仓" spec={spec} onSpecChange={setSpec} onClose={onClose} />;
}

it.each([
  ['3', { kind: 'custom', volume: 3 }],
  ['3.5', undefined],
  ['', undefined],
])('closes what stands in the open field, "%s", without the Enter key', (text, expected) => {
  const closed = vi.fn();
  render(<Row onClose={closed} />);
  fireEvent.click(screen.getByRole('button', { name: '平仓手数' }));
  const field = screen.getByLabelText('自定义平仓手数');
  fireEvent.change(field, { target: { value: `${text}1` } });
  fireEvent.change(field, { target: { value: text } });
  // As a press elsewhere does, before the click.
  fireEvent.keyDown(field, { key: 'Escape' });
  fireEvent.click(screen.getByRole('button', { name: '平仓' }));
  expect(closed.mock.calls).toEqual(expected ? [[expected]] : []);
});

it('forgets a selected position that was closed, and none that a broken link hides', () => {
  const { result, rerender } = renderHook(
    ({ ids, isKnown }: { ids: string[]; isKnown: boolean }) => useRowSelection('w', ids, isKnown),
    { initialProps: { ids: ['a', 'b'], isKnown: true } },
  );
  const show = (ids: string[], isKnown = true) => {
    rerender({ ids, isKnown });
    return [...result.current.selectedRowIds].join('');
  };
  for (const id of ['a', 'b']) {
    result.current.click(id, [], { ctrlKey: true } as MouseEvent);
    rerender({ ids: ['a', 'b'], isKnown: true });
  }
  expect([show([], false), show(['a', 'b']), show(['a']), show(['a', 'b'])]).toEqual(['', 'ab', 'a', 'a']);
});

it('closes nothing that has been closed while the user was asked', () => {
  const row = {
    instrumentId: 'rb2610',
    hedgeFlag: 'SPECULATION',
    direction: 'SHORT',
    offset: 'CLOSETODAY',
    volume: 3,
  };
  const rows = [row, { ...row, offset: 'CLOSEYESTERDAY', volume: 2 }] as BatchRow[];
  const holding = (position: number) => ({
    ...DEFAULT_DAY_STATE,
    isLoggedIn: true,
    isInitializing: false,
    health: { outdated: [] },
    positions: {
      a: samplePosition({ instrumentId: 'rb2610', posDirection: 'LONG', hedgeFlag: 'SPECULATION', position }),
    },
  });
  const textWith = (position: number) => describeClosedPositions(rows, holding(position) as never);
  expect([textWith(5), textWith(4)]).toEqual([undefined, '持仓已减少，请重新操作：rb2610']);
});
