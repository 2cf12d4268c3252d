// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { Dialog, DialogContent, DialogTitle, DialogTrigger } from './Dialog';

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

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
  vi.advanceTimersByTime(600);
  await clickBeside();
  expect(screen.queryByRole('dialog')).toBeNull();
});
