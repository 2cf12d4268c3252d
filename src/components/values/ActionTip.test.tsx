// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { ActionTip } from './ActionTip';

afterEach(cleanup);

it('opens by key where it opens by tap, and offers nothing without an explanation', () => {
  const { rerender } = render(<ActionTip isMobile trigger="偏度" content="虚值期权隐含波动率之差" />);
  fireEvent.keyDown(screen.getByRole('button'), { key: 'Enter' });
  expect(screen.getByRole('dialog').textContent).toBe('虚值期权隐含波动率之差');
  rerender(<ActionTip isMobile trigger="偏度" content={undefined} />);
  expect([document.body.textContent, screen.queryByRole('button')]).toEqual(['偏度', null]);
});

it('stays open when the question mark is pressed that has opened it', async () => {
  render(<ActionTip triggerMode="icon" trigger="偏度" content="虚值期权隐含波动率之差" />);
  const mark = screen.getByRole('button', { name: '说明' });
  fireEvent.pointerMove(mark);
  fireEvent.pointerDown(mark);
  fireEvent.click(mark);
  expect((await screen.findByRole('tooltip')).textContent).toBe('虚值期权隐含波动率之差');
  fireEvent.keyDown(mark, { key: 'Escape' });
  expect(screen.queryByRole('tooltip')).toBeNull();
});
