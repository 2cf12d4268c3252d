import { beforeEach, expect, test, vi } from 'vitest';
import type { Bar } from '../contract';
import { FinancialHistoryLoadController } from './history-loading';

const PAGE: Bar[] = [{ time: Date.UTC(2026, 2, 2) }];
let answers: { resolve: (bars: readonly Bar[]) => void; reject: (error: unknown) => void }[];
let signals: AbortSignal[];
const load = vi.fn(({ signal }: { signal: AbortSignal }) => {
  signals.push(signal);
  return new Promise<readonly Bar[]>((resolve, reject) => answers.push({ resolve, reject }));
});
const prepend = vi.fn();
let history: FinancialHistoryLoadController;
const turn = () => new Promise((resolve) => setTimeout(resolve));

beforeEach(() => {
  [answers, signals] = [[], []];
  load.mockClear();
  prepend.mockReset();
  history = new FinancialHistoryLoadController({ load }, prepend);
});

test('asks when the view comes near the first bar, for one page at a time', async () => {
  history.maybeLoad(500, 21);
  history.maybeLoad(undefined, 0);
  expect(history.state.status).toBe('idle');
  history.maybeLoad(500, 20);
  const other = history.load(400);
  await turn();
  expect(load).toHaveBeenCalledTimes(1);
  answers[0]!.resolve(PAGE);
  expect(await other).toEqual({ status: 'idle', requestId: 1 });
  expect(prepend).toHaveBeenCalledWith(PAGE);
});

test('an empty page is the last one, until the data are others', async () => {
  void history.load(500);
  await turn();
  answers[0]!.resolve([]);
  await turn();
  expect(history.state).toEqual({ status: 'exhausted', requestId: 1, before: 500 });
  await history.load(500);
  expect(load).toHaveBeenCalledTimes(1);
  history.reset();
  void history.load(500);
  await turn();
  expect(load).toHaveBeenCalledTimes(2);
});

test('an answer to an old question is dropped', async () => {
  void history.load(500);
  await turn();
  history.reset();
  expect([signals[0]!.aborted, history.state.status]).toEqual([true, 'idle']);
  answers[0]!.resolve(PAGE);
  await turn();
  expect(prepend).not.toHaveBeenCalled();
  expect(history.state).toEqual({ status: 'idle', requestId: 1 });
});

test('a failure is told, and the next scroll tries again', async () => {
  void history.load(500);
  await turn();
  answers[0]!.reject(new Error('offline'));
  await turn();
  expect(history.state).toMatchObject({ status: 'error', message: 'offline' });
  prepend.mockImplementation(() => {
    throw 'overlaps';
  });
  void history.load(500);
  await turn();
  answers[1]!.resolve(PAGE);
  await turn();
  expect(history.state).toMatchObject({ status: 'error', requestId: 2, message: 'overlaps' });
});
