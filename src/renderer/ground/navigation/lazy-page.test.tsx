// @vitest-environment happy-dom
import { act, fireEvent, render, screen } from '@testing-library/react';
import { type ComponentType, Suspense } from 'react';
import { expect, test, vi } from 'vitest';
import { Button } from '@/ui/Button';
import { TarvikErrorBoundary } from '../window/errors/TarvikErrorBoundary';
import { createCodeLoader } from './code-loader';
import { lazyPage } from './lazy-page';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ error() {} }) }));

test('a page whose code did not come can be tried again', async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const fetchCode = vi
    .fn<() => Promise<{ default: ComponentType }>>()
    .mockRejectedValueOnce(new Error('no such file'))
    .mockResolvedValue({ default: () => <p>行情</p> });
  const Page = lazyPage(createCodeLoader(fetchCode), 'default');
  await act(async () =>
    render(
      <TarvikErrorBoundary fallback={({ resetError }) => <Button onClick={resetError}>重试</Button>}>
        <Suspense>
          <Page />
        </Suspense>
      </TarvikErrorBoundary>,
    ),
  );
  expect(fetchCode).toHaveBeenCalledOnce();
  vi.runAllTimers();
  await act(async () => fireEvent.click(screen.getByText('重试')));
  expect(screen.getByText('行情')).toBeTruthy();
});
