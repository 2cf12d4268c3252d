// @vitest-environment happy-dom
import '../../../app/startup/configure-logger';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { useLoginTransitionFlow } from '../../../ground/session/login-transition-flow';
import { startLoginSuccessTransition } from './start-login-success-transition';

// The pages themselves are of no interest here, and loading them takes its time.
vi.mock('../../../ground/navigation/load-app-shell', () => ({ preloadMarketRoute: async () => {} }));
vi.mock('../../../ground/navigation/load-login-transition-page', () => ({
  loadLoginTransitionPage: async () => {},
}));

const steps: string[] = [];
const windowApi = {
  prepareAppWindow: vi.fn(async () => void steps.push('prepare')),
  enterLoginWindow: vi.fn(async () => void steps.push('login window')),
};
const replace = vi.fn((path: string) => void steps.push(path));

beforeEach(() => {
  steps.length = 0;
  useLoginTransitionFlow.getState().reset();
  vi.stubGlobal('electronAPI', windowApi);
});
afterEach(() => void vi.unstubAllGlobals());

const start = (isCancelled?: () => boolean) =>
  startLoginSuccessTransition({ replace, targetPath: '/market', ...(isCancelled && { isCancelled }) });

it('prepares the application window before it leaves the login', async () => {
  await start();
  expect(steps).toEqual(['prepare', '/login-transition']);
});

it('gives the login window back when the sign-in did not last', async () => {
  await start(() => steps.includes('prepare'));
  expect(steps).toEqual(['prepare', 'login window']);
});

it('gives the login window back when the application window cannot be had', async () => {
  windowApi.prepareAppWindow.mockRejectedValueOnce(new Error('no display'));
  await expect(start()).rejects.toThrow('no display');
  expect(steps).toEqual(['login window']);
  expect(useLoginTransitionFlow.getState().current?.phase).toBe('failed');
});
