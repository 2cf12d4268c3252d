/*
 * Checks the time labels taken from the first month, and the empty date without months.
 */
import { expect, it } from 'vitest';
import { getTimeLabels } from './volatility-view-model';

it('tells of when the smiles are, the day before with two digits each', () => {
  // Integer-like keys enumerate in ascending order, so 202409 comes first though written second.
  const months = { 202410: {}, 202409: { last_time: '14:35:02', prior_date: '2024-6-3' } };
  expect(getTimeLabels(months)).toEqual({ lastTimeValue: '14:35:02', priorDateValue: '2024-06-03' });
  expect(getTimeLabels({}).priorDateValue).toBe('');
});
