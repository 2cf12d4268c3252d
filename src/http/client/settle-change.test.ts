import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ApiError } from './api-error';
import { settleChange } from './settle-change';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const LOST = new ApiError('网络请求失败', { cause: new TypeError('Failed to fetch') });
const IN_TROUBLE = new ApiError('服务暂时不可用', { status: 502 });
const REFUSED = new ApiError('当前密码错误', { code: 400 });
const MISSING = undefined;

it.each([
  ['an answer as it is', 'answered', [], 'answered', 0],
  ['a refusal as a failure', REFUSED, ['new'], REFUSED, 0],
  ['a lost answer as a success once the change is there', LOST, [MISSING, 'new'], 'new', 1],
  ['a service in trouble in the same way', IN_TROUBLE, ['new'], 'new', 1],
  [
    'nothing while the service is silent, however long',
    LOST,
    [LOST, REFUSED, LOST, REFUSED, LOST, LOST, 'new'],
    'new',
    1,
  ],
  ['a change that is still missing after some seconds as a failure', LOST, [MISSING], LOST, 1],
])('takes %s', async (_case, answer, seen, outcome, unknown) => {
  const looks = [...seen];
  const onUnknown = vi.fn();
  const settled = settleChange<string>(
    async () => {
      if (answer instanceof Error) throw answer;
      return answer;
    },
    {
      signal: new AbortController().signal,
      onUnknown,
      async look() {
        const found = looks.length > 1 ? looks.shift() : looks[0];
        if (found instanceof Error) throw found;
        return found;
      },
    },
  ).catch((failure: unknown) => failure);
  await vi.runAllTimersAsync();
  expect(await settled).toBe(outcome);
  expect(onUnknown).toHaveBeenCalledTimes(unknown);
});

it('looks once behind a refusal that may be the answer to a repetition', async () => {
  const signal = new AbortController().signal;
  const refuse = () => Promise.reject(REFUSED);
  const look = vi.fn().mockResolvedValueOnce('new').mockResolvedValue(MISSING);
  await expect(settleChange(refuse, { look, signal, mayBeRepeated: true })).resolves.toBe('new');
  await expect(settleChange(refuse, { look, signal, mayBeRepeated: true })).rejects.toBe(REFUSED);
  expect(look).toHaveBeenCalledTimes(2);
});

it('stops asking when nobody is there any more to be told', async () => {
  const place = new AbortController();
  const look = vi.fn().mockRejectedValue(LOST);
  const told = vi.fn();
  settleChange(() => Promise.reject(LOST), { look, signal: place.signal }).then(told, told);
  await vi.advanceTimersByTimeAsync(0);
  place.abort();
  await vi.runAllTimersAsync();
  expect(look).toHaveBeenCalledOnce();
  expect(told).not.toHaveBeenCalled();
});
