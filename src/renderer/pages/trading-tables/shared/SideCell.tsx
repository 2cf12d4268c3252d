import { type Direction, formatDirection } from '@/ctp-trading/vocabulary/directions';

const LOOKS = { LONG: 'text-left text-up', SHORT: 'text-right text-down' };

/** "买" stands at the left and "卖" at the right, so that the sides of many rows are told apart at a glance. */
export const SideCell = ({ direction }: { direction: Direction }) => (
  <span className={`block font-medium ${LOOKS[direction]}`}>{formatDirection(direction)}</span>
);
