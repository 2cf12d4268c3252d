// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { authApi } from '../../../ground/session/auth-api';
import { VerifyCodeField } from './VerifyCodeField';

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

function Field() {
  const [code, setCode] = useState('');
  return <VerifyCodeField value={code} onChange={setCode} phone="13800138000" scene="login" />;
}

function openField() {
  let read = (_text: string) => {};
  vi.spyOn(navigator.clipboard, 'readText').mockReturnValue(new Promise((resolve) => (read = resolve)));
  render(<Field />);
  const field = screen.getByRole<HTMLInputElement>('textbox');
  return { field, select: vi.spyOn(field, 'select'), read: (text: string) => act(async () => read(text)) };
}

it.each([
  ['there', 1],
  ['gone on', 0],
])('marks a code from the clipboard only for a user who is still %s', async (_where, times) => {
  const { field, select, read } = openField();
  act(() => field.focus());
  if (times === 0) act(() => screen.getByRole('button').focus());
  await read('订单 123456');
  expect(field.value).toBe('123456');
  expect(select).toHaveBeenCalledTimes(times);
});

it('takes the digits of a Chinese keyboard', () => {
  const { field } = openField();
  fireEvent.change(field, { target: { value: '１２３ ４５６' } });
  expect(field.value).toBe('123456');
});

it('makes room for the new code as soon as one is asked for', async () => {
  vi.spyOn(authApi, 'sendSmsCode').mockReturnValue(new Promise(() => {}));
  const { field, read } = openField();
  act(() => field.focus());
  await read('123456');
  act(() => screen.getByRole('button').click());
  expect(field.value).toBe('');
});
