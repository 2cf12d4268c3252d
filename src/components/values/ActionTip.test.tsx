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
