// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { onSessionEnding } from '../../../ground/session/session-ending';
import { requestWindowCloseConfirmation } from './close-requests';
import { WindowCloseCoordinator } from './WindowCloseCoordinator';

afterEach(cleanup);

const press = (key: string, options = {}) =>
  fireEvent.keyDown(document.activeElement ?? document.body, { key, ...options });

it.each<[string, string, () => void]>([
  ['Enter', 'quit', () => press('Enter')],
  ['Escape', 'stay', () => press('Escape')],
  ['确定', 'quit', () => fireEvent.click(screen.getByText('确定'))],
  ['取消', 'stay', () => fireEvent.click(screen.getByText('取消'))],
  [
    'Enter on 取消',
    'stay',
    () => {
      screen.getByText('取消').focus();
      press('Enter');
    },
  ],
  ['a key held down since before', '', () => press('Enter', { repeat: true })],
  ['Enter that ends a composition', '', () => press('Enter', { isComposing: true })],
])('takes %s for %j', async (_what, expected, answer) => {
  const answers: string[] = [];
  let ask = () => {};
  const notifyQuitQuestionShown = vi.fn();
  const api = {
    notifyQuitQuestionShown,
    onQuitRequested: (listener: () => void) => {
      ask = listener;
      return () => {};
    },
    confirmQuit: async () => void answers.push('quit'),
    cancelQuit: async () => void answers.push('stay'),
  };
  render(<WindowCloseCoordinator api={api} productName="Tarvik" />);
  act(requestWindowCloseConfirmation);
  act(ask);
  act(ask);
  expect(notifyQuitQuestionShown).toHaveBeenCalledTimes(2);
  await act(async () => answer());
  expect(answers.join()).toBe(expected);
  expect(screen.queryAllByText('确定要关闭程序？')).toHaveLength(expected ? 0 : 1);
});

it('stays when the user says no while his last changes are still being saved', async () => {
  let saved = () => {};
  const forget = onSessionEnding(() => new Promise<void>((resolve) => (saved = resolve)));
  const api = {
    onQuitRequested: () => () => {},
    notifyQuitQuestionShown: vi.fn(),
    confirmQuit: vi.fn(async () => {}),
    cancelQuit: vi.fn(async () => {}),
  };
  render(<WindowCloseCoordinator api={api} productName="Tarvik" />);
  for (const answer of ['确定', '取消']) {
    act(requestWindowCloseConfirmation);
    await act(async () => fireEvent.click(screen.getByText(answer)));
  }
  await act(async () => saved());
  forget();
  expect(api.cancelQuit).toHaveBeenCalledOnce();
  expect(api.confirmQuit).not.toHaveBeenCalled();
});
