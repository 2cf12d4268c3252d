// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { publishAdjacentNav, useAdjacentNavApi } from './adjacent-navigation';

afterEach(cleanup);

function Arrow() {
  const api = useAdjacentNavApi();
  return api && <button type="button" disabled={!api.canNavigate} />;
}

it('shows the frame the navigation of the page, as long as there is one', () => {
  const { container } = render(<Arrow />);
  const shown = () => container.querySelector('button')?.disabled;
  expect(shown()).toBeUndefined();
  let end = () => {};
  act(() => {
    end = publishAdjacentNav({ canNavigate: false, navigateAdjacent: () => false });
  });
  expect(shown()).toBe(true);
  act(() => end());
  expect(shown()).toBeUndefined();
});
