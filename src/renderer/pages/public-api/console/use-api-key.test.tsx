// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { ApiError } from '@/http/client/api-error';
import { openApiConsoleApi } from '@/http/public-api/console-api';
import type { OpenApiConsoleStatus } from '@/http/public-api/public-api-contract';
import { KeyCard } from './KeyCard';
import { useApiKey } from './use-api-key';

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const LOST = new ApiError('请求超时', { cause: new DOMException('', 'TimeoutError') });
const keyed = (key: string) => ({ eligible: true, plaintext_api_key: key }) as OpenApiConsoleStatus;
const Card = () => <KeyCard apiKey={useApiKey()} />;
const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name });

it('gives away no key of which nobody knows whether it was replaced', async () => {
  const status = vi.spyOn(openApiConsoleApi, 'getStatus').mockResolvedValue(keyed('qt_former'));
  vi.spyOn(openApiConsoleApi, 'refreshKey').mockRejectedValue(LOST);
  render(
    <QueryClientProvider client={new QueryClient()}>
      <Card />
    </QueryClientProvider>,
  );
  await screen.findByText('qt_former');

  let answer = (_status: OpenApiConsoleStatus) => {};
  status.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await act(async () => button('刷新 Key').click());
  await act(async () => button('刷新 Key').click());
  await screen.findByText('结果未知，正在确认当前 Key');
  expect([button('复制').disabled, button('刷新 Key').disabled]).toEqual([true, true]);

  await act(async () => answer(keyed('qt_new')));
  await screen.findByText('qt_new');
  expect(button('复制').disabled).toBe(false);
});
