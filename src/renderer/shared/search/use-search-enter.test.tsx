// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { useSearchEnter } from './use-search-enter';

afterEach(cleanup);

const take = vi.fn();
/**
 * The list counts as there only when `listed` equals the text, and what is taken shows which list
 * it came from.
 */
function Search({ text, listed }: { text: string; listed: string }) {
  return <input onKeyDown={useSearchEnter(text, text === listed, () => take(listed))} />;
}
const press = (key: string, repeat = false) =>
  fireEvent.keyDown(screen.getByRole('textbox'), { key, repeat });

it('takes only from the list of the text, once it is there, and gives up for another key or text', () => {
  take.mockClear();
  const { rerender } = render(<Search text="m2701" listed="m" />);
  press('Enter');
  expect(take).not.toHaveBeenCalled();
  // The list arrives and the waiting Enter takes once; a second, equal render takes nothing more.
  rerender(<Search text="m2701" listed="m2701" />);
  rerender(<Search text="m2701" listed="m2701" />);
  expect(take.mock.calls).toEqual([['m2701']]);

  // Backspace ends the wait, so the list for cu arrives without effect.
  rerender(<Search text="cu" listed="c" />);
  press('Enter');
  press('Backspace');
  rerender(<Search text="cu" listed="cu" />);
  // Changing to ag ends the wait as well, and coming back to au does not revive it.
  rerender(<Search text="au" listed="a" />);
  press('Enter');
  rerender(<Search text="ag" listed="a" />);
  rerender(<Search text="au" listed="au" />);
  expect(take).toHaveBeenCalledTimes(1);

  press('Enter');
  press('Enter', true);
  expect(take.mock.calls).toEqual([['m2701'], ['au']]);
});
