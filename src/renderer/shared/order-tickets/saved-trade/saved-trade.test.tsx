// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { MemoryRouter } from 'react-router';
import { afterEach, expect, it, vi } from 'vitest';
import { SaveSuccessModal } from './SaveSuccessModal';

afterEach(cleanup);

const TRADE = {
  code: 'x1',
  name: '牛市价差',
  created: '2026-03-18 10:35',
  expiration: '2099-12-01',
  strategy: '{}',
};

function open(props = {}, tradeRecord: typeof TRADE | null = TRADE) {
  const onOpenChange = vi.fn();
  render(
    <MemoryRouter>
      <SaveSuccessModal open onOpenChange={onOpenChange} tradeRecord={tradeRecord} {...props} />
    </MemoryRouter>,
  );
  return onOpenChange;
}

const hrefOf = (name: string) => screen.getByRole('link', { name }).getAttribute('href');

it('leads to the trade and to all of them when nobody else does', () => {
  open();
  expect([hrefOf('x1'), hrefOf('查看保存交易')]).toEqual(['/strategy/builder/x1', '/trade']);
  expect(screen.queryByText('分享')).toBeNull();
  expect(screen.getByText('实盘交易功能即将上线，敬请期待')).toBeTruthy();
});

it('closes before it shares, and shares nothing that has expired', () => {
  const onShareTrade = vi.fn();
  const onOpenChange = open({ onShareTrade });
  fireEvent.click(screen.getByRole('button', { name: '分享' }));
  expect(onOpenChange).toHaveBeenCalledWith(false);
  expect(onShareTrade).toHaveBeenCalledWith(expect.objectContaining(TRADE));
  cleanup();
  open({ onShareTrade }, { ...TRADE, expiration: '2020-01-01' });
  expect(screen.queryByText('分享')).toBeNull();
});

it('shows nothing without a trade', () => {
  open({}, null);
  expect(screen.queryByRole('dialog')).toBeNull();
});
