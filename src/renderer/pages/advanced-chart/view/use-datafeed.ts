import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useId, useMemo } from 'react';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { SymbolInfoRecord } from '@/http/charts/charts-contract';
import { tradingViewQueries } from '@/http/charts/trading-view-queries';
import { useRealtimeContext } from '@/shared-realtime/realtime-context';
import { useLatest } from '@/ui/use-latest';
import { useCtpMarketDataBus, useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { useCtpMarketDataDemand } from '../../../shared/trading/quotes/quote-hooks';
import { resolveCtpInstrument } from '../feed/ctp-instrument';
import { ZentDatafeed } from '../feed/datafeed';

/**
 * Feeds a chart from the service, and with the trading front's quotes where it has the contract. With
 * `ctpOptionsOnly` futures keep the service's prices, which need no trading login.
 */
export function useDatafeed(
  symbol: string,
  ctpOptionsOnly: boolean,
): { datafeed: ZentDatafeed; instrumentId: string } {
  const bus = useCtpMarketDataBus();
  const realtime = useRealtimeContext();
  const queries = useQueryClient();
  const instruments = useCtpTradingState((state) => state.instruments);
  const latest = useLatest({ instruments, ctpOptionsOnly });

  const datafeed = useMemo(
    () =>
      new ZentDatafeed({
        bus,
        realtime,
        queries,
        instrumentOf: (info) => instrumentOf(info, latest.current),
      }),
    [bus, realtime, queries, latest],
  );

  const { data: info } = useQuery({ ...tradingViewQueries.symbol(symbol), enabled: symbol !== '' });
  const instrumentId = info ? instrumentOf(info, { instruments, ctpOptionsOnly }) : '';
  useCtpMarketDataDemand(`advanced-chart-ctp:${useId()}`, [instrumentId], instrumentId !== '');
  // biome-ignore lint/correctness/useExhaustiveDependencies: with the catalogue a contract gets its name there
  useEffect(() => datafeed.market.reattach(), [datafeed, instrumentId]);
  return { datafeed, instrumentId };
}

function instrumentOf(
  { ticker, type, exchange }: SymbolInfoRecord,
  { instruments, ctpOptionsOnly }: { instruments: readonly Instrument[]; ctpOptionsOnly: boolean },
): string {
  return ctpOptionsOnly && type !== 'option' ? '' : resolveCtpInstrument(ticker, exchange, instruments);
}
