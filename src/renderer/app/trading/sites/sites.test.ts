import { describe, expect, it } from 'vitest';
import type { CtpSite } from '@/ctp-trading/records/catalog';
import { shanghaiTime } from '@/shared-core/clock';
import { fastestTdIndex, formatSiteLatency, isSiteProbeGatewayReady } from './site-probe';
import {
  buildCompanySiteOptions,
  formatSiteOptionLabel,
  httpLink,
  isRegularTradingTime,
  pickDefaultLoginSiteId,
} from './trading-sites';

const group = (siteId: string): CtpSite => ({
  siteId,
  siteName: siteId,
  brokerId: '',
  nodeType: 'group',
  isCurrent: false,
});
const line = (siteId: string, parentId?: string): CtpSite => ({
  ...group(siteId),
  nodeType: 'site',
  ...(parentId && { parentId }),
});
/** 5 January 2027 is a Tuesday. */
const at = (day: number, hour: number, minute = 0) => shanghaiTime(2027, 1, day, hour, minute);

it.each([
  [at(5, 9), true],
  [at(5, 15, 55), true],
  [at(5, 15, 56), false],
  [at(5, 20, 59), false],
  [at(5, 21), true],
  [at(6, 2), false],
  [at(8, 21), true],
  [at(9, 10), false],
])('%d is regular trading time: %s', (moment, expected) => {
  expect(isRegularTradingTime(moment)).toBe(expected);
});

describe('the first choice', () => {
  const simnow = [group('grp_simnow'), line('simnow', 'grp_simnow'), line('simnow_24', 'grp_simnow')];
  const broker = [group('grp_a'), line('a1', 'grp_a'), line('a2', 'grp_a')];
  it.each<[string, CtpSite[], string, number, string]>([
    ['the practice line of the hour', simnow, 'simnow_24', at(5, 10), 'simnow'],
    ['the line that never closes', simnow, 'simnow', at(5, 16, 30), 'simnow_24'],
    ['the line used last, at any hour', [...simnow, ...broker], 'a2', at(9, 10), 'a2'],
    ['the first line of a broker', [...broker, ...simnow], '', at(5, 10), 'a1'],
    ['what is left of the practice lines', [simnow[0]!, simnow[2]!], 'simnow', at(5, 10), 'simnow_24'],
    ['nothing without lines', [group('grp_a')], 'a1', at(5, 10), ''],
  ])('is %s', (_what, sites, last, now, expected) => {
    expect(pickDefaultLoginSiteId(sites, last, now)).toBe(expected);
  });
});

it('groups the lines by company, strays last, and leaves empty companies out', () => {
  const sites = [line('stray', 'gone'), group('empty'), group('a'), line('a1', 'a'), line('alone')];
  const options = buildCompanySiteOptions(sites);
  expect(options.map(({ companyName, sites: own }) => [companyName, own.map((site) => site.siteId)])).toEqual(
    [
      ['a', ['a1']],
      ['其他', ['stray', 'alone']],
    ],
  );
  expect(formatSiteOptionLabel({ siteName: '电信一', brokerId: '0001' })).toBe('电信一 [0001]');
});

it.each([
  ['https://a.example/x y', 'https://a.example/x%20y'],
  ['javascript:alert(1)', ''],
  ['www.example.com', ''],
  [undefined, ''],
])('offers %j as %j', (value, expected) => {
  expect(httpLink(value)).toBe(expected);
});

it('measures by the way to the trading front', () => {
  const rows = [
    { tdStatus: 'timeout', tdLatencyMs: 1 },
    { tdStatus: 'ok', tdLatencyMs: 20 },
    { tdStatus: 'ok', tdLatencyMs: 20 },
    { tdStatus: 'ok' },
  ];
  expect([fastestTdIndex(rows), fastestTdIndex(rows.slice(0, 1))]).toEqual([1, -1]);
  expect(rows.map((row) => formatSiteLatency(row.tdStatus, row.tdLatencyMs))).toEqual([
    '超时',
    '20.0ms',
    '20.0ms',
    '失败',
  ]);
  expect(isSiteProbeGatewayReady({ wsStatus: 'disconnected', statusCode: 'login-refused' })).toBe(true);
  expect(isSiteProbeGatewayReady({ wsStatus: 'disconnected', statusCode: 'link-lost' })).toBe(false);
});
