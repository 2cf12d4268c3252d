import { expect, it } from 'vitest';
import type { ChartImp } from '@/charts/candlestick/chart';
import { SightSeeker } from './chart-sight';

it('hands on what an earlier chart showed, and makes up nothing, when it goes before its bars have come', () => {
  const chart = { subscribeAction() {}, getDataList: () => [] } as unknown as ChartImp;
  const seeker = new SightSeeker(chart);
  seeker.want({ kind: 'days', days: 3, leastSpace: 3 });
  expect(seeker.read()).toBeUndefined();
  const sight = { barSpace: 12, lastTime: 1_000 };
  seeker.want({ kind: 'sight', sight });
  expect(seeker.read()).toEqual(sight);
});
