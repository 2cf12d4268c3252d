// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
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
