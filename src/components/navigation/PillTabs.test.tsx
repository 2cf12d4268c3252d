// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { PillTabs } from './PillTabs';

afterEach(cleanup);

const items = [
  { key: 'day', label: '日' },
  { key: 'week', label: '周' },
  { key: 'tick', label: '分时', disabled: true },
];

// No onDisabledItemClick is given, so the third button is really disabled.
it('reports a change once and nothing for the active or a disabled tab', () => {
  const onChange = vi.fn();
  render(<PillTabs items={items} activeKey="day" onChange={onChange} />);
  for (const name of ['日', '周', '分时']) fireEvent.click(screen.getByRole('button', { name }));
  // Three clicks leave one call: the first tab is already active and the last cannot be clicked.
  expect(onChange.mock.calls).toEqual([['week']]);
  expect(screen.getByRole('button', { name: '分时' })).toHaveProperty('disabled', true);
});

// The active tab is itself the disabled one here, so the explanation has to win over the rule that
// an active tab stays silent.
it('lets the caller explain a disabled tab, whichever tab is active', () => {
  const onChange = vi.fn();
  const explain = vi.fn();
  render(<PillTabs items={items} activeKey="tick" onChange={onChange} onDisabledItemClick={explain} />);
  fireEvent.click(screen.getByRole('button', { name: '分时' }));
  expect(explain.mock.calls).toEqual([[items[2]]]);
  expect(onChange).not.toHaveBeenCalled();
});
