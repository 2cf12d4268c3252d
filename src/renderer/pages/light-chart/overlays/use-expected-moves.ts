import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { optionsQueries } from '@/http/charts/options-queries';
import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { useRealtimeContext } from '@/shared-realtime/realtime-context';
import type { ChartData } from '../data/use-chart-data';
import { chartStore, type LightChartSymbol } from '../page-contract';
import type { ExpectedMoveLines } from './expected-move-lines';
import { generateExpectedMovePlan } from './expected-move-plan';

/** Keeps the lines where the options expect the price to go from where it is. While new moves load the last ones stay. */
export function useExpectedMoves(
  lines: ExpectedMoveLines,
  { profile, expiry }: LightChartSymbol,
  { sessions, state }: ChartData,
  isWanted: boolean,
): void {
  const query = optionsQueries.expectedMoves(profile.productUnd, expiry);
  const { data: moves, refetch } = useQuery({ ...query, enabled: isWanted });
  const { onLinked } = useRealtimeContext();
  useEffect(() => (isWanted ? onLinked(() => void refetch()) : undefined), [isWanted, onLinked, refetch]);

  const expDate = profile.availableExpirations.find(({ exp }) => exp === expiry)?.expDate;
  const lastBarTimeMs = state.bars.at(-1)?.time;
  useEffect(() => {
    const isDue = isWanted && moves && sessions && expDate && lastBarTimeMs !== undefined;
    if (!isDue) return;
    const show = () => {
      const { currentPrice } = chartStore.getState().priceSeries;
      if (currentPrice === null) return;
      lines.show(
        generateExpectedMovePlan({
          lastBarTimeMs,
          lastPrice: currentPrice,
          expectedMoveUp: toFiniteNumberOrNull(moves.move_up),
          expectedMoveDown: toFiniteNumberOrNull(moves.move_dn),
          sessionConfig: sessions.config,
          holidays: sessions.holidays,
          expDate,
        }),
      );
    };
    show();
    const stop = chartStore.subscribe((next, before) => {
      if (next.priceSeries.currentPrice !== before.priceSeries.currentPrice) show();
    });
    return () => {
      stop();
      lines.show({ up: [], down: [] });
    };
  }, [lines, isWanted, moves, sessions, expDate, lastBarTimeMs]);
}
