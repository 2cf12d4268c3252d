import { expect, it } from 'vitest';
import { attachRealSession, RELAXED_DISPLAY_SESSION, resolveRealSession } from './real-session';

it('gives back the exchange’s hours from a copy that is shown under wider ones', () => {
  const symbol = attachRealSession({ session: '0900-1500' }, '0900-1500', '20260501');
  const shown = structuredClone({ ...symbol, session: RELAXED_DISPLAY_SESSION });
  expect(resolveRealSession(shown)).toEqual({ session: '0900-1500', sessionHolidays: '20260501' });
  expect(resolveRealSession(null)).toEqual({ session: '', sessionHolidays: '' });
});
