// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiError } from '@/http/client/api-error';
import { notifyUnauthorizedFromApiError } from '../../../ground/session/unauthorized';
import { ClientUnauthorizedDialog } from './ClientUnauthorizedDialog';

const refuse = (status: number, result?: unknown) =>
  act(() => notifyUnauthorizedFromApiError(new ApiError('refused', { status, result })));
const description = () => screen.queryByRole('dialog')?.querySelector('p')?.textContent ?? null;

const calls: string[] = [];
const ignored = vi.fn();
let guard = false;
const dialog = (pathname: string) => (
  <ClientUnauthorizedDialog
    pathname={pathname}
    loginPath="/login"
    clearAuthSession={() => calls.push('clear')}
    isAuthGuardActive={() => guard}
    onGuardIgnored={ignored}
    onRelogin={() => calls.push('relogin')}
  />
);

beforeEach(() => {
  calls.length = 0;
  guard = false;
  ignored.mockClear();
});
afterEach(cleanup);

describe('a refused request', () => {
  const expired = '当前登录凭证已过期，请重新登录后继续使用。';
  const revoked = '当前登录状态已失效，请重新登录后继续使用。';
  it.each([
    [401, 'odd', expired],
    [401, { reason: 'login_required', maxActiveSessions: 2 }, expired],
    [401, { reason: 'session_revoked', maxActiveSessions: '2' }, revoked],
    [401, { reason: 'session_revoked', maxActiveSessions: 0 }, revoked],
    [
      401,
      { reason: 'session_revoked', maxActiveSessions: 2 },
      '当前最多支持 2 台设备同时在线。检测到新的登录，当前设备已下线，请重新登录。',
    ],
    [403, { reason: 'token_expired' }, null],
  ])('%i %j', (status, result, expected) => {
    render(dialog('/market'));
    refuse(status, result);
    expect(description()).toBe(expected);
  });

  it('is let pass on the login route and while the guard holds', () => {
    const { rerender } = render(dialog('/login/register'));
    refuse(401);
    rerender(dialog('/login-transition'));
    guard = true;
    refuse(401);
    expect(description()).toBeNull();
    expect(ignored.mock.calls).toEqual([['/login-transition']]);
  });

  it('leaves one way on: signing in again', () => {
    const { rerender } = render(dialog('/market'));
    refuse(401);
    fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Escape' });
    fireEvent.pointerDown(document.body);
    fireEvent.click(screen.getByRole('button', { name: '重新登录' }));
    expect(calls).toEqual(['clear', 'relogin']);

    refuse(401);
    expect(description()).not.toBeNull();
    rerender(dialog('/login'));
    expect(description()).toBeNull();
  });
});
