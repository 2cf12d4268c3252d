// @vitest-environment happy-dom
import { cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { type MouseEvent, useState } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { DEFAULT_DAY_STATE, DEFAULT_TRADING_STATE } from '@/ctp-trading/state/trading-state';
import { sampleOrder, samplePosition } from '@/ctp-trading/testing/sample-records';
import { ClosePositionSplitButton } from './ClosePositionSplitButton';
import type { BatchRow } from './model/batch-draft';
import { type CloseVolumeSpec, DEFAULT_CLOSE_VOLUME_SPEC } from './model/close-volume';
import { describeClosedPositions, describeLotsInOrders } from './model/closed-positions';
import type { PositionRow } from './model/position-row';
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

it('leaves what was selected while the batch before was on its way', () => {
  const { result, rerender } = renderHook(() => useRowSelection('other', ['a', 'b', 'c'], true));
  const choose = (id: string) => {
    result.current.click(id, [], { ctrlKey: true } as MouseEvent);
    rerender();
    return result.current;
  };
  choose('a');
  const asked = choose('b');
  choose('c');
  asked.drop(asked.selectedRowIds);
  rerender();
  expect([...result.current.selectedRowIds]).toEqual(['c']);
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

it('names the contracts whose lots a working order holds', () => {
  const held = {
    hedgeFlag: 'SPECULATION',
    posDirection: 'LONG',
    position: 5,
    todayPosition: 2,
    ydPosition: 3,
  };
  const positions = ['rb2610', 'cu2610', 'm2609'].map(
    (instrumentId) => samplePosition({ ...held, instrumentId } as never) as PositionRow,
  );
  const orders = [
    ['rb2610', 'CLOSETODAY', 1],
    ['cu2610', 'CLOSETODAY', 1],
    ['m2609', 'CLOSE', 2],
  ].map(([instrumentId, offset, volume]) =>
    sampleOrder({
      instrumentId,
      offset,
      volume,
      volumeTraded: 0,
      direction: 'SHORT',
      status: 'SUBMITTED',
    } as never),
  );
  const state = {
    ...DEFAULT_TRADING_STATE,
    ...{ isLoggedIn: true, isInitializing: false, orders, positions: { ...positions } },
  };
  const close = (instrumentId: string, exchangeId: string, offset: string, volume: number) =>
    ({ instrumentId, exchangeId, offset, volume, direction: 'SHORT', hedgeFlag: 'SPECULATION' }) as BatchRow;
  const rows = [
    close('rb2610', 'SHFE', 'CLOSETODAY', 2),
    close('rb2610', 'SHFE', 'CLOSEYESTERDAY', 3),
    // What is left of today's lots suffices.
    close('cu2610', 'SHFE', 'CLOSETODAY', 1),
    // Two parts of one order.
    ...[3, 2].map((volume) => close('m2609', 'DCE', 'CLOSE', volume)),
  ];
  expect(describeLotsInOrders({ action: 'close', rows }, state as never)).toBe(
    '未成交的平仓委托占用 rb2610 1 手、m2609 2 手，请先撤单，否则这些合约的平仓会被拒绝',
  );
});
