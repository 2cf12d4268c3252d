// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { tarvikTeachingConfig } from '../../ground/help/documents/teaching-config';
import { RouterProvider } from '../../ground/navigation/navigation';
import { TeachingPage } from './TeachingPage';

afterEach(cleanup);

const push = vi.fn();

/** A window whose history has one entry, which the page may only replace. */
function Window({ start }: { start: string }) {
  const [url, replace] = useState(start);
  const [pathname = '', query] = url.split('?');
  return (
    <RouterProvider
      navigation={{ push, replace, back: vi.fn() }}
      pathname={pathname}
      searchParams={new URLSearchParams(query)}
    >
      <output data-testid="address">{url}</output>
      <TeachingPage config={tarvikTeachingConfig} />
    </RouterProvider>
  );
}

const address = () => screen.getByTestId('address').textContent;
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

it('completes its address, and goes to an entry without a step in the history', () => {
  render(<Window start="/teaching" />);
  expect(address()).toBe('/teaching?section=doc-3');
  press('行情高级版 文档');
  expect(address()).toBe('/teaching?section=doc-4');
  expect(push).not.toHaveBeenCalled();
});

it('opens a closed group when the next entry lies in it', () => {
  render(<Window start="/teaching?section=faq" />);
  const group = screen.getByRole('button', { name: '常见问题' });
  fireEvent.click(group);
  expect(group.getAttribute('aria-expanded')).toBe('false');
  expect(address()).toBe('/teaching?section=faq');
  press('如何计算隐含波动率？');
  expect(address()).toBe('/teaching?section=impliedVolatility');
  expect(group.getAttribute('aria-expanded')).toBe('true');
});
