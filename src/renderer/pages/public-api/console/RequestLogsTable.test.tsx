// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { RequestLogsTable } from './RequestLogsTable';

afterEach(cleanup);

it('keeps no call of a former page whose caller gives all of them one id', () => {
  const call = (path: string, id: string) => ({
    time: null,
    request_path: path,
    status_code: 200,
    latency_ms: 9,
    error_code: null,
    request_id: id,
  });
  const table = (...items: ReturnType<typeof call>[]) => (
    <RequestLogsTable items={items} isLoading={false} emptyText="没有调用" />
  );
  const { rerender } = render(table(call('/a', 'req_client_001'), call('/b', 'req_client_001')));
  rerender(table(call('/c', 'req_1')));
  const [, ...rows] = screen.getAllByRole('row');
  expect(rows.map((row) => row.textContent)).toEqual([expect.stringContaining('/c')]);
});
