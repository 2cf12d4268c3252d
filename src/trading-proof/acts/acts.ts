import type { Acts } from '../trader';
import { ACCOUNT_ACTS } from './account-acts';
import { CHANGE_ACTS } from './change-acts';
import { CHART_ACTS } from './chart-acts';
import { DESK_ACTS } from './desk-acts';
import { ORDER_ACTS } from './order-acts';
import { STOP_ACTS } from './stop-acts';
import { TICKET_ACTS } from './ticket-acts';

/**
 * All that a trader does. A ticket joins with acts of its own: its reducer and its converter make the order that a
 * window would send, and `place`, `amend` and `cancel` of the trader send it and remember what he was told.
 */
export const ACTS: Acts = [
  ...ORDER_ACTS,
  ...CHANGE_ACTS,
  ...STOP_ACTS,
  ...TICKET_ACTS,
  ...CHART_ACTS,
  ...DESK_ACTS,
  ...ACCOUNT_ACTS,
];
