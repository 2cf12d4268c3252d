// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { DocumentTitle } from '../../ground/navigation/DocumentTitle';
import type { SharedPagesRuntime } from './runtime';
import { getSharedPagesRuntime, SharedPagesRuntimeProvider } from './runtime';

afterEach(cleanup);

const runtime = (publicWebOrigin: string) => ({ publicWebOrigin }) as SharedPagesRuntime;

const Origin = () => <p>{getSharedPagesRuntime().publicWebOrigin}</p>;

it('is there for plain functions from the first render on, and outlives an older provider', () => {
  const provider = (origin: string) => (
    <SharedPagesRuntimeProvider value={runtime(origin)}>
      <Origin />
    </SharedPagesRuntimeProvider>
  );
  const older = render(provider('https://one.example'));
  expect(screen.getByText('https://one.example')).toBeTruthy();
  const newer = render(provider('https://two.example'));
  older.unmount();
  expect(getSharedPagesRuntime().publicWebOrigin).toBe('https://two.example');
  newer.unmount();
  expect(getSharedPagesRuntime).toThrow();
});

it('puts the code before the title and takes it away again', () => {
  document.title = 'Quorvane';
  const { rerender, unmount } = render(<DocumentTitle code="IF" />);
  expect(document.title).toBe('Quorvane');
  rerender(<DocumentTitle code="IF" activeProfile={{}} />);
  expect(document.title).toBe('IF | Quorvane');
  rerender(<DocumentTitle code="AU" activeProfile={{}} />);
  expect(document.title).toBe('AU | Quorvane');
  unmount();
  expect(document.title).toBe('Quorvane');
});
