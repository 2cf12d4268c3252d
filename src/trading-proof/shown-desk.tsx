import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { cleanup, render } from '@testing-library/react';
import type { ComponentType, ReactNode } from 'react';
import { vi } from 'vitest';
import { CtpTradingProvider } from '@/renderer/app/trading/CtpTradingProvider';
import type { WidgetBodyProps } from '@/renderer/ground/desk/catalogue/widget-view';
import { useWorkspaceStore } from '@/renderer/ground/desk/tabs/workspace-store';
import { OpenQuestions } from '@/renderer/shared/order-tickets/questions/OpenQuestions';
import { MORNING, openBroker } from './broker';
import { DeskWindow } from './desk-window';
import { pass, takeOverTime } from './fake-time';
import { openTerminal } from './terminal';

const HEIGHT = 1000;

const WIDGET: WidgetBodyProps = {
  widgetId: 'widget',
  config: {},
  onConfigChange: () => {},
  instrumentLink: { submit: () => {} } as unknown as WidgetBodyProps['instrumentLink'],
};

export type ShownDesk = Awaited<ReturnType<typeof showDesk>>;

/**
 * Widgets in a page that is logged in to the broker, with the real main process between them. It waits for what
 * becomes of its orders.
 */
export async function showDesk(widgets: readonly ComponentType<WidgetBodyProps>[], others?: ReactNode) {
  // A page without a layout has no room for rows.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(HEIGHT);
  takeOverTime(MORNING);
  const broker = await openBroker();
  const terminal = openTerminal({ ...broker, isOrderAckWaitEnabled: () => true });
  await terminal.login();
  await pass(1000);
  vi.stubGlobal('electronAPI', {
    ...new DeskWindow(9, terminal.bridge).pageBridge(),
    getCtpRuntimeEndpoint: () => ({ orderSubmissionMode: 'ack-wait' }),
  });
  useWorkspaceStore.getState().setTabs([{ id: 'tab', name: '', sort: 0, widgets: [] }] as never);
  useWorkspaceStore.getState().switchTab('tab');
  const queries = new QueryClient({ defaultOptions: { queries: { enabled: false } } });
  render(
    <QueryClientProvider client={queries}>
      <CtpTradingProvider>
        {widgets.map((Widget) => (
          <Widget key={Widget.name} {...WIDGET} />
        ))}
        {others}
        <OpenQuestions />
      </CtpTradingProvider>
    </QueryClientProvider>,
  );
  await pass(200);
  return {
    broker,
    terminal,
    async close() {
      cleanup();
      const closing = terminal.close();
      await broker.close();
      await closing;
      vi.useRealTimers();
    },
  };
}

/** The texts of a table's cells, row by row; the columns stand in their first order. */
export const readRows = (table: HTMLElement): string[][] =>
  [...table.querySelectorAll<HTMLTableRowElement>('tr[data-index]')].map((row) =>
    [...row.cells].map(({ textContent }) => textContent),
  );

/** The cells under these headings, wherever the columns stand. */
export function readCells(table: HTMLElement, ...headings: readonly string[]): (string | undefined)[][] {
  const shown = [...table.querySelectorAll('thead th')].map(({ textContent }) => textContent);
  const columns = headings.map((heading) => shown.indexOf(heading));
  return readRows(table).map((cells) => columns.map((column) => cells[column]));
}
