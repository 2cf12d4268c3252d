// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { Dialog, DialogContent, DialogTitle, DialogTrigger } from './Dialog';

// Unmounting comes first. Real timers return even after a failed test, so a faked clock can't leak
// into the next one.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/**
 * Sends a press and its click outside the dialog. The empty async act then lets pending promises
 * and their redraws settle before the caller looks.
 */
async function clickBeside() {
  fireEvent.pointerDown(document.body);
  fireEvent.click(document.body);
  await act(async () => {});
}

it('stays open for the second half of the double click that has opened it', async () => {
  vi.useFakeTimers();
  render(
    <Dialog>
      <DialogTrigger>撤单</DialogTrigger>
      <DialogContent aria-describedby={undefined}>
        <DialogTitle>确认撤单</DialogTitle>
      </DialogContent>
    </Dialog>,
  );
  fireEvent.click(screen.getByText('撤单'));
  vi.advanceTimersByTime(100);
  await clickBeside();
  expect(screen.queryByRole('dialog')).toBeTruthy();
  // Makes 700 ms since the opening. The press at 100 ms had to be ignored and this one must count,
  // so DOUBLE_CLICK_MS has to lie above 100 and be at most 700.
  vi.advanceTimersByTime(600);
  await clickBeside();
  expect(screen.queryByRole('dialog')).toBeNull();
});

it('gives the focus back without a trigger, past a menu and what is gone meanwhile', async () => {
  vi.useFakeTimers();
  // The menu follows open by default: it is still there while the dialog notes the focus, and gone
  // once the dialog closes.
  const draw = (open: boolean, hasButton = true, hasMenu = open) => (
    <>
      {hasMenu && (
        <div role="menu" aria-labelledby="more" tabIndex={-1}>
          <button type="button">删除</button>
        </div>
      )}
      <section tabIndex={-1} aria-label="订单">
        {hasButton && (
          <button type="button" id="more">
            更多
          </button>
        )}
      </section>
      <Dialog open={open}>
        <DialogContent aria-describedby={undefined}>
          <DialogTitle>确认删除</DialogTitle>
        </DialogContent>
      </Dialog>
    </>
  );
  const { rerender } = render(draw(false, true, true));
  const openFrom = (name: string) => {
    screen.getByText(name).focus();
    rerender(draw(true));
  };
  // Runs the timers because Radix hands the focus back from one after unmounting. The label stands
  // in for the section, whose text is empty once its button is gone.
  const close = async (hasButton: boolean) => {
    rerender(draw(false, hasButton));
    await act(async () => vi.runAllTimers());
    return document.activeElement?.textContent || document.activeElement?.getAttribute('aria-label');
  };
  openFrom('删除');
  expect(await close(true)).toBe('更多');
  openFrom('更多');
  expect(await close(false)).toBe('订单');
});
