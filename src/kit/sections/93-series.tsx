/*
 * Shows intraday charts for an option and its underlying from rows computed at load. The rows are
 * plain arrays in a fixed order of columns, and two converters turn each into a price point and a
 * volatility point. The dialog takes no rows as props; its data is put into the query cache
 * beforehand.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { useState } from 'react';
import { chartKeys } from '@/http/charts/charts-queries';
import { ConnectedUnderlyingSeriesDialog } from '@/renderer/shared/market-parts/future-day/ConnectedUnderlyingSeriesDialog';
import { OptionSeriesContent } from '@/renderer/shared/market-parts/series/OptionSeriesContent';
import { UnderlyingSeriesContent } from '@/renderer/shared/market-parts/series/UnderlyingSeriesContent';
import { type SeriesRow, toPricePoint, toVolatilityPoint } from '@/shared-core/series/series-points';
import { Button } from '@/ui/Button';
import { Sample } from '../Sample';

const two = (value: number) => String(value).padStart(2, '0');
/**
 * Every five minutes from 9:05 to 15:00, with no midday break; index 11 is minute 600 and reads
 * 10:00.
 */
const TIMES = Array.from({ length: 72 }, (_, index) => {
  const minutes = 9 * 60 + 5 + index * 5;
  return `2026-03-18 ${two(Math.floor(minutes / 60))}:${two(minutes % 60)}:00`;
});
const wave = (index: number, size: number) =>
  Math.round(size * (Math.sin(index / 7) + Math.sin(index / 2.3) / 3));

const rowOf = (base: number, size: number, middle: (index: number) => unknown[]) =>
  TIMES.map((time, index): SeriesRow => {
    // The open is the close of the row before, since both come from the same wave. With base 210
    // and size 12, row 1 opens at 210 and closes at 213, a change of 1.43% measured from the base;
    // its high is 215 and its low 208.
    const [open, close] = [base + wave(index - 1, size), base + wave(index, size)];
    const change = `${(((close - base) / base) * 100).toFixed(2)}%`;
    const ends = [open, Math.max(open, close) + size / 6, Math.min(open, close) - size / 6];
    return [
      time,
      close,
      change,
      9000 + index * 20,
      ...middle(index),
      ...ends,
      300,
      14 + wave(index, 10) / 20,
    ];
  });
/**
 * The three middle columns shift those after them: an option's row has twelve values, a future's
 * nine.
 */
const OPTION = rowOf(210, 12, (index) => [3 + (index % 5), 2 + (index % 7), index % 2]);
const FUTURE = rowOf(3300, 18, () => []);

const client = new QueryClient({ defaultOptions: { queries: { staleTime: Number.POSITIVE_INFINITY } } });
// The key must carry the same product and month as the dialog below. With an endless staleTime the
// seeded rows do not go stale.
client.setQueryData(chartKeys.underlyingSeries('M', '202605'), [...FUTURE]);

function FutureDialog() {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Button variant="outline" onClick={() => setOpen(true)}>
        期货价格分时图
      </Button>
      {isOpen && (
        <ConnectedUnderlyingSeriesDialog
          productUnd="M"
          exp="202605"
          undTitle="豆粕 2605"
          onClose={() => setOpen(false)}
        />
      )}
    </>
  );
}

export const section = {
  title: 'Intraday series',
  Content: () => (
    <QueryClientProvider client={client}>
      <Sample label="An option">
        <OptionSeriesContent
          data={OPTION.map(toPricePoint)}
          ivData={OPTION.map(toVolatilityPoint)}
          priceShape="kline"
          priceDecimals={1}
          className="h-72 w-full"
        />
      </Sample>
      <Sample label="Its underlying">
        <UnderlyingSeriesContent
          data={FUTURE.map(toPricePoint)}
          atmvData={FUTURE.map(toVolatilityPoint)}
          priceDecimals={0}
          headerLeft={<strong className="text-xs">豆粕 2605</strong>}
          className="h-72 w-full"
        />
      </Sample>
      <Sample label="A future by the minute">
        <FutureDialog />
      </Sample>
    </QueryClientProvider>
  ),
};
