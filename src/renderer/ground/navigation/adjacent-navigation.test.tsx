// @vitest-environment happy-dom
import { cleanup, render } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, expect, it } from 'vitest';
import { useAdjacentNavApi, usePublishWatchlistAdjacentNav } from './adjacent-navigation';

afterEach(cleanup);

function Arrow() {
  const api = useAdjacentNavApi();
  return api && <button type="button" disabled={!api.canNavigate} />;
}

const stay = () => false;

function Publisher({ canNavigate }: { canNavigate: boolean }) {
  usePublishWatchlistAdjacentNav(canNavigate, stay);
  return null;
}

it('is there for the arrows as long as somebody publishes it', () => {
  const { container, rerender } = render(<Arrow />);
  const shown = () => container.querySelector('button')?.disabled;
  const draw = (publisher?: ReactNode) => {
    rerender(
      <>
        <Arrow />
        {publisher}
      </>,
    );
    return shown();
  };
  expect(shown()).toBeUndefined();
  expect(draw(<Publisher canNavigate={false} />)).toBe(true);
  expect(draw(<Publisher canNavigate />)).toBe(false);
  expect(draw()).toBeUndefined();
});
