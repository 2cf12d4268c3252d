import { type Column, simpleAverage } from '@/shared-core/series/averages';
import type { Bar } from '../bar';
import type { IndicatorTemplate } from '../contract';
import { Calculation } from './calculation';
import { closesOf, columnOf, previousClosesOf, sumOver, toRows, volumesOf } from './columns';
import { getVolumeFigure } from './figure-colors';
import { line, periodsOf } from './parameters';

/** Open and close go along for the colour of the bars. */
export const volume: IndicatorTemplate = {
  name: 'VOL',
  series: 'volume',
  precision: 0,
  shouldFormatBigNumber: true,
  minValue: 0,
  figures: [getVolumeFigure()],
  calc: (bars, indicator) => {
    const work = new Calculation(indicator, bars);
    return work.rows({
      volume: work.fill('volume', (bar) => bar.volume ?? Number.NaN),
      open: work.fill('open', (bar) => bar.open),
      close: work.closes(),
    });
  },
};

function running(values: Column): Column {
  let sum = 0;
  return values.map((value) => {
    sum += value;
    return sum;
  });
}

/** The volume of rising bars less that of falling ones, since the first bar. */
export const onBalanceVolume: IndicatorTemplate = {
  name: 'OBV',
  series: 'volume',
  shouldFormatBigNumber: true,
  calcParams: [30],
  figures: [line('obv'), line('maObv', 'MAOBV: ')],
  calc: (bars, indicator) => {
    const [smoothing] = periodsOf(indicator.calcParams, [30]);
    const before = previousClosesOf(bars);
    const volumes = volumesOf(bars);
    const obv = running(closesOf(bars).map((close, i) => Math.sign(close - before[i]!) * volumes[i]!));
    return toRows(bars.length, { obv, maObv: simpleAverage(obv, smoothing) });
  },
};

/** Like the volume on balance, but each bar counts by the size of its change. */
export const priceAndVolumeTrend: IndicatorTemplate = {
  name: 'PVT',
  shouldFormatBigNumber: true,
  figures: [line('pvt')],
  calc: (bars) => {
    const before = previousClosesOf(bars);
    const volumes = volumesOf(bars);
    const pvt = running(
      closesOf(bars).map((close, i) =>
        before[i] === 0 ? 0 : ((close - before[i]!) / before[i]!) * volumes[i]!,
      ),
    );
    return toRows(bars.length, { pvt });
  },
};

/** The volume of rising bars in percent of that of falling ones; unchanged bars count for both. */
export const volumeRatio: IndicatorTemplate = {
  name: 'VR',
  calcParams: [26, 6],
  figures: [line('vr'), line('maVr', 'MAVR: ')],
  calc: (bars, indicator) => {
    const [period, smoothing] = periodsOf(indicator.calcParams, [26, 6]);
    const before = previousClosesOf(bars);
    const share = (sign: 1 | -1) => (bar: Bar, i: number) => {
      const change = Math.sign(bar.close - before[i]!);
      return (bar.volume ?? 0) * (change === 0 ? 0.5 : change === sign ? 1 : 0);
    };
    const falling = sumOver(columnOf(bars, share(-1)), period);
    const vr = sumOver(columnOf(bars, share(1)), period).map((rising, i) =>
      falling[i] === 0 ? 0 : (rising / falling[i]!) * 100,
    );
    return toRows(bars.length, { vr, maVr: simpleAverage(vr, smoothing) });
  },
};

/** How far a price moves for its volume. */
export const easeOfMovementValue: IndicatorTemplate = {
  name: 'EMV',
  calcParams: [14, 9],
  figures: [line('emv'), line('maEmv', 'MAEMV: ')],
  calc: (bars, indicator) => {
    const [period, smoothing] = periodsOf(indicator.calcParams, [14, 9]);
    const averageVolume = simpleAverage(volumesOf(bars), period);
    const ranges = sumOver(
      columnOf(bars, (bar) => bar.high - bar.low),
      period,
    );
    const ease = columnOf(bars, (bar, i) => {
      const before = bars[i - 1] ?? bar;
      const sum = bar.high + bar.low;
      const move = (100 * (sum - before.high - before.low)) / (sum || 1);
      // A bar without volume or range says nothing; NaN until the first window is full.
      const share = bar.volume ? (averageVolume[i]! * (bar.high - bar.low)) / bar.volume : 0;
      return ranges[i] === 0 ? 0 : (move * share * period) / ranges[i]!;
    });
    const emv = simpleAverage(ease, period);
    return toRows(bars.length, { emv, maEmv: simpleAverage(emv, smoothing) });
  },
};
