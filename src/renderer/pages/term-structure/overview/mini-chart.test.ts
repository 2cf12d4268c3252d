import { describe, expect, it } from 'vitest';
import { buildVolatilityTermData } from '../../../shared/market-parts/term-structure/term-data';
import { buildAtmvChartOption, buildRhoChartOption, getTooltipExpiry } from './mini-chart';

const month = (days: number, atmvol: number | null, interest: number | null = 100) => ({
  days_to_expiry: days,
  atmvol_tday: atmvol,
  atmvol_yday: 20,
  rho_tday: -1,
  rho_yday: 0.5,
  sum_oi_call: interest,
  sum_oi_put: 80,
  sum_poi_call: 90,
  sum_poi_put: 85,
});

describe('a small term chart', () => {
  it('draws only months that are known, and the open interest on an axis of its own', () => {
    const months = {
      202604: month(0, 30),
      202605: month(20, 22),
      202606: month(60, null),
      202609: month(100, 24),
    };
    const option = buildAtmvChartOption(buildVolatilityTermData(months, 'atmvol'));
    expect(option.series.map(({ name, data }) => [name, data])).toEqual([
      [
        '今日',
        [
          [20, 22, '202605'],
          [100, 24, '202609'],
        ],
      ],
      [
        '昨日',
        [
          [1, 20, '202604'],
          [21, 20, '202605'],
          [61, 20, '202606'],
          [101, 20, '202609'],
        ],
      ],
      [
        'oi_diff_put',
        [
          [20, -5, '202605'],
          [60, -5, '202606'],
          [100, -5, '202609'],
        ],
      ],
      [
        'oi_yday_put',
        [
          [20, 85, '202605'],
          [60, 85, '202606'],
          [100, 85, '202609'],
        ],
      ],
      [
        'oi_diff_call',
        [
          [20, 10, '202605'],
          [60, 10, '202606'],
          [100, 10, '202609'],
        ],
      ],
      [
        'oi_yday_call',
        [
          [20, 90, '202605'],
          [60, 90, '202606'],
          [100, 90, '202609'],
        ],
      ],
    ]);
    expect(option.xAxis).toMatchObject({ min: -4, max: 106 });
    expect(option.yAxis).toHaveLength(2);
  });

  it('has one axis without open interest, and a range without points', () => {
    const bare = buildAtmvChartOption(buildVolatilityTermData({ 202605: month(20, 22, null) }, 'atmvol'));
    expect([bare.series.length, bare.yAxis.length]).toEqual([2, 1]);
    expect(buildRhoChartOption({ value_tday: {}, value_yday: {} }).xAxis).toMatchObject({ min: 0, max: 1 });
  });

  it('tells of the month under the pointer', () => {
    const term = buildVolatilityTermData({ 202605: month(20, 22) }, 'atmvol');
    const tip = buildAtmvChartOption(term).tooltip.formatter;
    expect(tip([{ value: [21, 20, '202605'] }])).toContain('2605 平值隐波');
    expect(tip([])).toBe('');
    expect(getTooltipExpiry({ value: [20, 22] })).toBeUndefined();
  });
});
