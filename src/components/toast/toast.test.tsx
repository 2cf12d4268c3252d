// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { Dialog, DialogContent, DialogTitle } from '@/ui/Dialog';
import { TarvikToaster } from './TarvikToaster';
import { toast } from './toast';

afterEach(() => {
  act(() => void toast.dismiss());
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('turns a progress notice into its result, also when that comes while the notice is leaving', () => {
  vi.useFakeTimers();
  const pass = (milliseconds: number) => act(() => vi.advanceTimersByTime(milliseconds));
  const shown = () =>
    [...document.querySelectorAll('[data-sonner-toast] [data-title]')].map(({ textContent }) => textContent);

  render(<TarvikToaster />);
  toast.loading('备份进行中', { id: 'backup' });
  pass(100);
  toast.info('备份已完成', { id: 'backup' });
  pass(100);
  expect(shown()).toEqual(['备份已完成']);

  pass(4950);
  toast.error('备份失败', { id: 'backup' });
  pass(1000);
  expect(shown()).toEqual(['备份失败']);
  for (const time of [4000, 100, 500]) pass(time);
  expect(shown()).toEqual([]);

  // Its time is up, and the library takes some frames to take it away.
  for (const late of [0, 4, 8, 12, 16, 20]) {
    toast.info('备份进行中', { id: 'backup' });
    pass(5000 + late);
    toast.info('备份已完成', { id: 'backup' });
    for (const time of [20, 20, 1000]) pass(time);
    expect(shown()).toEqual(['备份已完成']);
    for (const time of [4000, 100, 500]) pass(time);
  }
});

it('tells its caller whether it ran out or was dismissed', () => {
  vi.useFakeTimers();
  const ends: string[] = [];
  const show = (id: string) =>
    toast.info(id, {
      id,
      onAutoClose: () => ends.push(`${id} ran out`),
      onDismiss: () => ends.push(`${id} dismissed`),
    });
  render(<TarvikToaster />);
  act(() => void show('first'));
  act(() => vi.advanceTimersByTime(5100));
  act(() => void show('second'));
  act(() => vi.advanceTimersByTime(100));
  act(() => void toast.dismiss('second'));
  act(() => vi.advanceTimersByTime(1000));
  expect(ends).toEqual(['first ran out', 'second dismissed']);
});

it('takes away what is dismissed before the library has drawn it', () => {
  vi.useFakeTimers();
  // A busy page draws its next frames before it looks at its timers.
  vi.spyOn(window, 'requestAnimationFrame').mockImplementation((draw) => {
    draw(0);
    return 0;
  });
  render(<TarvikToaster />);
  act(() => {
    toast.loading('委托提交中', { id: 'order' });
    toast.dismiss('order');
  });
  for (const time of [0, 100, 1000]) act(() => vi.advanceTimersByTime(time));
  expect(document.querySelector('[data-sonner-toast]')).toBeNull();
});

it('shows what comes under a name right after that was dismissed', () => {
  vi.useFakeTimers();
  render(<TarvikToaster />);
  act(() => {
    toast.dismiss('replaced');
    toast.error('新委托被拒绝', { id: 'replaced' });
  });
  for (const time of [100, 1000]) act(() => vi.advanceTimersByTime(time));
  screen.getByText('新委托被拒绝');
});

it('takes a click over a dialog, which is none outside it', async () => {
  const shown = () => document.querySelector<HTMLElement>('[data-sonner-toast]');
  render(
    <>
      <TarvikToaster />
      <Dialog defaultOpen>
        <DialogContent aria-describedby={undefined}>
          <DialogTitle>条件单</DialogTitle>
        </DialogContent>
      </Dialog>
    </>,
  );
  const dialog = screen.getByRole('dialog');
  // Long after the click that may have opened it.
  const now = performance.now() + 5000;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  act(() => void toast.info('委托已提交'));
  await waitFor(() => expect(shown()).not.toBeNull());

  const click = (element: Element) => {
    for (const event of [fireEvent.pointerDown, fireEvent.mouseDown, fireEvent.click]) event(element);
  };
  click(shown()!);
  await waitFor(() => expect(shown()).toBeNull());
  expect(screen.getByRole('dialog')).toBe(dialog);

  click(document.body);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

it('lets no click on it close what stays until it is closed, but its own button', async () => {
  render(<TarvikToaster />);
  act(() => void toast.warning('条件单可平不足', { duration: Number.POSITIVE_INFINITY }));
  fireEvent.click(await screen.findByText('条件单可平不足'));
  act(() => void toast.info('委托已提交'));
  fireEvent.click(await screen.findByText('委托已提交'));
  await waitFor(() => expect(screen.queryByText('委托已提交')).toBeNull());
  fireEvent.click(screen.getByRole('button', { name: '关闭通知' }));
  await waitFor(() => expect(screen.queryByText('条件单可平不足')).toBeNull());
});

it('gives the screen back to the window for what waits to be closed, and for nothing else', () => {
  const exitFullscreen = vi.fn(async () => {});
  Object.assign(document, { fullscreenElement: document.body, exitFullscreen });
  render(<TarvikToaster />);
  const duration = Number.POSITIVE_INFINITY;
  act(() => void [toast.info('已成交'), toast.loading('委托提交中')]);
  expect(exitFullscreen).not.toHaveBeenCalled();
  act(() => void toast.warning('条件单暂不监控', { duration }));
  expect(exitFullscreen).toHaveBeenCalledOnce();
  act(() => void toast.warning('条件单仍在等待', { id: 'stop', duration }));
  exitFullscreen.mockClear();
  act(() => void toast.dismiss('stop'));
  expect(exitFullscreen).not.toHaveBeenCalled();
  Object.assign(document, { fullscreenElement: null });
});
