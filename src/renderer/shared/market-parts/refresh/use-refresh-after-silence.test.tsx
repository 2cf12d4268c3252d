// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { chartKeys } from '@/http/charts/charts-queries';
import { marketKeys } from '@/http/market/market-keys';
import { RealtimeContext, type RealtimeContextValue } from '@/shared-realtime/realtime-context';
import { useRefreshAfterSilence } from './use-refresh-after-silence';

afterEach(cleanup);

it('asks again for volatilities and greeks that may have changed while the live connection was down', () => {
  const client = new QueryClient();
  const chain = chartKeys.optionChainSnapshot({ productUnd: 'IF', expiration: '202606' });
  const justLoaded = chartKeys.optionChainSnapshot({ productUnd: 'M', expiration: '202609' });
  const greeks = marketKeys.dto('IF', ['202606']);
  const other = marketKeys.warehouseHistory('M');
  const updatedAt = Date.now() - 60_000;
  for (const key of [chain, greeks, other]) client.setQueryData(key, {}, { updatedAt });
  client.setQueryData(justLoaded, {});

  let link = () => {};
  const onLinked = (listener: () => void) => {
    link = listener;
    return () => {};
  };
  renderHook(useRefreshAfterSilence, {
    wrapper: ({ children }) => (
      <QueryClientProvider client={client}>
        <RealtimeContext value={{ onLinked } as RealtimeContextValue}>{children}</RealtimeContext>
      </QueryClientProvider>
    ),
  });
  link();
  const isOutdated = (key: readonly unknown[]) => client.getQueryState(key)?.isInvalidated;
  expect([chain, greeks, justLoaded, other].map(isOutdated)).toEqual([true, true, false, false]);
});
