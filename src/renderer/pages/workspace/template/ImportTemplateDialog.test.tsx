// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { toast } from '@/components/toast/toast';
import { useAuthStore } from '../../../ground/session/auth-store';
import { ImportTemplateDialog } from './ImportTemplateDialog';

interface Request {
  readonly path: string;
  answer(result: unknown): void;
}
const { requests } = vi.hoisted(() => ({ requests: [] as Request[] }));
vi.mock('@/http/client/api-client', () => ({
  http: ({ path }: { path: string }) =>
    new Promise((answer) => void requests.push({ path, answer: (result) => answer(result) })),
}));
afterEach(cleanup);

it.each(['tarvik/templates', 'tarvik/templates/import'])(
  'imports nothing for, and tells nothing to, who has signed in before the answer of %s',
  async (last) => {
    requests.length = 0;
    const told = vi.spyOn(toast, 'success');
    useAuthStore.getState().setUser({ id: 1 });
    render(
      <QueryClientProvider client={new QueryClient()}>
        <ImportTemplateDialog signal={new AbortController().signal} onClose={() => {}} />
      </QueryClientProvider>,
    );
    fireEvent.change(screen.getByRole('textbox'), { target: { value: 'ABCD' } });
    fireEvent.click(screen.getByRole('button', { name: '导入分享模板' }));
    await vi.waitFor(() => expect(requests).toHaveLength(1));
    if (last !== requests[0]?.path) {
      await act(async () => requests[0]?.answer([]));
      await vi.waitFor(() => expect(requests).toHaveLength(2));
    }
    useAuthStore.getState().setUser({ id: 2 });
    await act(async () => requests.at(-1)?.answer([]));
    expect(requests.at(-1)?.path).toBe(last);
    expect(told).not.toHaveBeenCalled();
  },
);
