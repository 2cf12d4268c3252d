// @vitest-environment happy-dom
import { act, render, screen } from '@testing-library/react';
import { Suspense } from 'react';
import { expect, test, vi } from 'vitest';
import { TarvikErrorBoundary } from '../../window/errors/TarvikErrorBoundary';
import { useWidgetView } from './widget-views';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ error() {} }) }));
/**
 * Hoisted, because vi.mock is moved to the top of the module and its factory needs this counter.
 */
const fetchCode = vi.hoisted(() => vi.fn());
vi.mock('../../../pages/kline/chart.widget-view', () => {
  // Counted before the throw, so that the failed attempt is seen.
  fetchCode();
  throw new Error('no such file');
});

const Widget = () => (useWidgetView('chart') ? <p>图表</p> : null);

test('a widget whose code does not come says so, and is not asked for over and over', async () => {
  // React reports errors that a boundary catches to the console; this keeps them out of the test
  // output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // The async act lets the failed import settle and the boundary render.
  await act(async () =>
    render(
      <TarvikErrorBoundary fallback={() => <p>组件发生错误</p>}>
        <Suspense fallback={<p>加载中</p>}>
          <Widget />
        </Suspense>
      </TarvikErrorBoundary>,
    ),
  );
  await screen.findByText('组件发生错误');
  // Rendering again after the failure must not start another import, or the widget could go on
  // loading for ever.
  expect(fetchCode).toHaveBeenCalledOnce();
});
