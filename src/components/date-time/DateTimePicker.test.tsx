// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { DateTimePicker, type DateTimePickerProps } from './DateTimePicker';

afterEach(cleanup);

const value = new Date('2026-03-05T01:05:00Z');

function open(props: Partial<DateTimePickerProps> = {}) {
  const onChange = vi.fn();
  render(<DateTimePicker value={value} onChange={onChange} timezone="Asia/Shanghai" {...props} />);
  fireEvent.click(screen.getAllByRole('button')[0]!);
  return onChange;
}
const pick = (day: string) =>
  fireEvent.click(screen.getByRole('button', { name: new RegExp(`March ${day}`) }));
const isOpen = () => screen.queryByRole('dialog') !== null;
const given = (onChange: ReturnType<typeof vi.fn>) =>
  onChange.mock.calls.map(([date]) => date?.toISOString());

it('applies a day only when asked to, and forgets what was only tried', () => {
  const onChange = open();
  pick('12th');
  expect(screen.getAllByRole('button', { hidden: true })[0]?.textContent).toBe('Mar 12, 2026 09:05:00');
  fireEvent.keyDown(document.activeElement!, { key: 'Escape' });
  fireEvent.click(screen.getAllByRole('button')[0]!);
  fireEvent.click(screen.getByRole('button', { name: 'Done' }));
  expect(given(onChange)).toEqual([value.toISOString()]);
});

it('applies a day at once where asked to, and stays open on the day that is chosen already', () => {
  const onChange = open({ hideTime: true, autoApplyOnSelect: true });
  pick('5th');
  expect(isOpen()).toBe(true);
  pick('6th');
  expect(isOpen()).toBe(false);
  expect(given(onChange)).toEqual(['2026-03-06T01:05:00.000Z']);
});

it('goes back from the years to the days on Escape, and only then away', () => {
  open();
  fireEvent.click(screen.getByRole('button', { name: '2026' }));
  const years = () => screen.queryByRole('group', { name: 'Choose a year' });
  expect(years()).not.toBeNull();
  fireEvent.keyDown(document.activeElement!, { key: 'Escape' });
  expect([years(), isOpen()]).toEqual([null, true]);
  fireEvent.keyDown(document.activeElement!, { key: 'Escape' });
  expect(isOpen()).toBe(false);
});

it('lets today be picked while there is no value', () => {
  const onChange = open({ value: undefined, hideTime: true, autoApplyOnSelect: true });
  fireEvent.click(screen.getByRole('button', { name: /^Today/ }));
  expect(onChange).toHaveBeenCalledOnce();
});

it('clears, and does neither while disabled', () => {
  const onChange = vi.fn();
  const draw = (disabled: boolean) => (
    <DateTimePicker value={value} onChange={onChange} clearable disabled={disabled} />
  );
  const { rerender } = render(draw(true));
  const clear = () => fireEvent.click(screen.getByRole('button', { name: 'Clear date' }));
  clear();
  expect(onChange).not.toHaveBeenCalled();
  rerender(draw(false));
  clear();
  expect(onChange).toHaveBeenCalledExactlyOnceWith(undefined);
});

it('goes back to the days when another month has been found', () => {
  open();
  fireEvent.click(screen.getByRole('button', { name: '2026' }));
  fireEvent.click(screen.getByRole('button', { name: '2025' }));
  fireEvent.click(screen.getByRole('button', { name: 'Jun' }));
  expect(document.activeElement?.getAttribute('aria-label')).toMatch(/June .*2025/);
});
