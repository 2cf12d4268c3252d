// @vitest-environment happy-dom
import { MutationObserver } from '@tanstack/react-query';
import { expect, it, vi } from 'vitest';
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
