// @vitest-environment happy-dom
import { MutationObserver, QueryObserver } from '@tanstack/react-query';
import { expect, it, onTestFinished, vi } from 'vitest';
import { announceSessionCleared } from '../../ground/session/session-cleared';
import { createQueryClient } from './service-access';

it('sends no change that was still waiting when its user signed out', async () => {
  let answer = () => {};
  const sent: string[] = [];
  const send = (columns: string) => {
    sent.push(columns);
    return new Promise<void>((resolve) => (answer = resolve));
  };
  const saving = new MutationObserver(createQueryClient(), { mutationFn: send, scope: { id: 'columns' } });
  void saving.mutate('first');
  void saving.mutate('second');
  await vi.waitFor(() => expect(sent).toHaveLength(1));
  announceSessionCleared();
  answer();
  void saving.mutate('of the next user');
  await vi.waitFor(() => expect(sent).toHaveLength(2));
  expect(sent).toEqual(['first', 'of the next user']);
});

it('neither waits for a network nor stays failed once there is one', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const client = createQueryClient();
  client.mount();
  const report = (change: 'online' | 'offline') => window.dispatchEvent(new Event(change));
  report('offline');
  const answer = vi.fn(async () => 'figures');
  const page = new QueryObserver(client, { queryKey: ['page'], queryFn: answer, refetchOnReconnect: false });
  const stop = page.subscribe(() => {});
  const read = async () => {
    await vi.advanceTimersByTimeAsync(10_000);
    const { status, fetchStatus, data } = page.getCurrentResult();
    return [status, fetchStatus, data];
  };

  expect(await read()).toEqual(['success', 'idle', 'figures']);
  answer.mockRejectedValue(new TypeError('Failed to fetch'));
  void page.refetch();
  expect(await read()).toEqual(['error', 'idle', 'figures']);
  const deletion = new MutationObserver(client, { mutationFn: answer });
  await expect(deletion.mutate()).rejects.toThrow('Failed to fetch');

  answer.mockClear().mockResolvedValue('new figures');
  report('online');
  expect(await read()).toEqual(['success', 'idle', 'new figures']);
  expect(answer).toHaveBeenCalledOnce();
  stop();
  client.unmount();
});
