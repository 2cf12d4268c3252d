// @vitest-environment happy-dom
import '../../../app/startup/configure-logger';
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AppErrorFallback, ErrorBoundaryFallback } from '../../../app/fallbacks';
import { summarizeError } from './describe-error';
import { TarvikErrorBoundary } from './TarvikErrorBoundary';

beforeEach(() => {
  broken = true;
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  document.body.replaceChildren();
});

let broken = true;

function Page() {
  if (broken) throw new TypeError('no data');
  return <p>page</p>;
}

describe('what a failed render leaves on the screen', () => {
  it('shows the error screen of a failed start, not the boot splash, and reports no page that runs', async () => {
    const notifyRendererReady = vi.fn();
    vi.stubGlobal('electronAPI', { notifyRendererReady });
    document.body.innerHTML = '<div id="boot-splash"></div>';
    render(
      <TarvikErrorBoundary fallback={AppErrorFallback}>
        <Page />
      </TarvikErrorBoundary>,
    );
    expect(screen.getByText('应用发生错误')).toBeTruthy();
    expect(screen.getByText('TypeError: no data')).toBeTruthy();
    await waitFor(() => expect(document.getElementById('boot-splash')).toBeNull());
    expect(notifyRendererReady).not.toHaveBeenCalled();
  });

  it('gives a failed page another chance by its button and on the next route', () => {
    const tree = (route: string) => (
      <TarvikErrorBoundary fallback={ErrorBoundaryFallback} resetKey={route}>
        <Page />
      </TarvikErrorBoundary>
    );
    const { rerender } = render(tree('/gex'));
    broken = false;
    fireEvent.click(screen.getByText('重试'));
    expect(screen.getByText('page')).toBeTruthy();

    broken = true;
    rerender(tree('/gex'));
    broken = false;
    rerender(tree('/market'));
    expect(screen.getByText('page')).toBeTruthy();
  });
});

describe('summarizeError', () => {
  it.each([
    [new TypeError('no data'), 'TypeError: no data'],
    [new RangeError(), 'RangeError'],
    ['plain text', 'plain text'],
  ])('%s', (error, summary) => {
    expect(summarizeError(error)).toBe(summary);
  });
});
