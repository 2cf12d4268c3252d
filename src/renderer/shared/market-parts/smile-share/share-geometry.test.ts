import { expect, it } from 'vitest';
import { buildVolatilityShareGeometry } from './share-geometry';

const geometry = (series: Record<string, [number, number][]>, underlying?: string) =>
  buildVolatilityShareGeometry({
    underlying,
    options: {
      series: Object.entries(series).map(([name, data]) => ({ name, type: 'line', data })),
    } as never,
  });

it('draws a shared smile by itself', () => {
  const drawn = geometry(
    {
      今日波动率: [
        [20, 30],
        [10, 20],
      ] as never,
      'strike_oid_c@202506': [[10, 5]],
      'strike_oid_p@202506': [[20, -10]],
    },
    '99',
  );
  expect(drawn?.todayPath).toBe('M8.00 128.28 L360.00 8.00');
  expect(drawn).toMatchObject({ yesterdayPath: '', forwardX: 360, callBars: [{ x: 4, width: 8 }] });
  expect(drawn!.callBars[0]!.y + drawn!.callBars[0]!.height).toBeCloseTo(drawn!.zeroY);
  expect(drawn?.putBars[0]?.y).toBe(drawn?.zeroY);
  expect(geometry({ 今日波动率: [[5, 20]] }, '0')).toMatchObject({ todayPath: 'M8.00 8.00', forwardX: null });
  expect(geometry({ strike_oid_c: [[10, 5]] })).toBeNull();
});
