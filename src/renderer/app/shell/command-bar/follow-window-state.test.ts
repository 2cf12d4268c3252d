import { describe, expect, it, vi } from 'vitest';
import { followWindowState } from './follow-window-state';

function createSource() {
  const listeners = new Set<(state: boolean) => void>();
  let resolve!: (state: boolean) => void;
  let reject!: (error: Error) => void;
  const promise = new Promise<boolean>((onResolve, onReject) => {
    resolve = onResolve;
    reject = onReject;
  });
  return {
    listeners,
    answer: { promise, resolve, reject },
    emit: (state: boolean) => {
      for (const listener of listeners) listener(state);
    },
    source: {
      onChanged(listener: (state: boolean) => void) {
        listeners.add(listener);
        return () => void listeners.delete(listener);
      },
      query: () => promise,
    },
  };
}

describe('followWindowState', () => {
  it('takes the first answer, then every change', async () => {
    const { source, answer, emit } = createSource();
    const onChange = vi.fn();
    followWindowState(source, { onChange });
    answer.resolve(true);
    await answer.promise;
    emit(false);
    expect(onChange.mock.calls).toEqual([[true], [false]]);
  });

  it('drops an answer that a change has overtaken', async () => {
    const { source, answer, emit } = createSource();
    const onChange = vi.fn();
    followWindowState(source, { onChange });
    emit(true);
    answer.resolve(false);
    await answer.promise;
    expect(onChange.mock.calls).toEqual([[true]]);
  });

  it('is silent once it has ended', async () => {
    const { source, answer, listeners } = createSource();
    const follower = { onChange: vi.fn(), onQueryFailed: vi.fn() };
    followWindowState(source, follower)();
    answer.reject(new Error('gone'));
    await answer.promise.catch(() => {});
    expect(listeners.size).toBe(0);
    expect(follower.onChange).not.toHaveBeenCalled();
    expect(follower.onQueryFailed).not.toHaveBeenCalled();
  });
});
