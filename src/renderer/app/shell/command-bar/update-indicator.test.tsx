// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { onSessionEnding } from '../../../ground/session/session-ending';
import { applyMainSnapshot } from '../../updater/updater-client';
import { UpdateIndicator } from './UpdateIndicator';

vi.mock('../window-close/WaitingStopOrders', () => ({ WaitingStopOrders: () => null }));
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

it.each([
  ['restarts once everything is saved', [], 1],
  ['stays when the user says "later" while it is being saved', ['稍后重启Quorvane'], 0],
])('%s', async (_case, then, installs) => {
  const installUpdate = vi.fn(async () => ({ ok: true }));
  vi.stubGlobal('electronAPI', { installUpdate });
  let saved = () => {};
  const forget = onSessionEnding(() => new Promise<void>((resolve) => (saved = resolve)));
  applyMainSnapshot({
    revision: 1,
    status: 'downloaded',
    versionInfo: { latestVersion: '2.0.0', forceUpdate: false },
    progress: { percent: 100, bytes: 1, total: 1 },
    errorMessage: null,
    inUpdateWindow: false,
  });
  render(<UpdateIndicator />);
  for (const button of ['立即重启Quorvane', ...then]) {
    const question = within(screen.getByRole('alertdialog'));
    await act(async () => fireEvent.click(question.getByRole('button', { name: button })));
  }
  await act(async () => saved());
  forget();
  expect(installUpdate).toHaveBeenCalledTimes(installs);
});
