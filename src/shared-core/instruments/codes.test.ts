import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { parseTime } from '../clock';
import { generateOptionSymbol, parseCompositeCode, toNativeExpiryCode } from './composite-code';
import { calculateDTE, calculateTimeRemaining, formatRankingDTE } from './days-to-expiry';
import {
  buildExpirationOptions,
  expiryMonthCodeCandidates,
  formatMMDD,
  formatYYMM,
  formatYYYYMM,
  isSameExpiryMonth,
  toChartYYMM,
} from './expiry';
import { convertOrderItemsToInstruments, getKeyFromType, parseInstrument } from './instruments';
import { resolveOptionSelectionContractCode } from './option-selection';
import { extractProductUndFromSymbol, getCtpProductId } from './product-codes';

beforeEach(() => {
  vi.useFakeTimers({ now: parseTime('2026-06-10 10:00:00') ?? 0 });
});
afterEach(() => {
  vi.useRealTimers();
});

describe('expiry codes', () => {
  it.each([
    ['202506', '2506'],
    ['2025-06', '2506'],
    [20250620, '0620'],
    ['12345', '12345'],
    ['605', '2605'],
    ['409', '2409'],
    ['309', '3309'],
    [null, ''],
  ])('%s is %s on a chart', (code, expected) => {
    expect(toChartYYMM(code)).toBe(expected);
  });

  it('converts months and dates', () => {
    expect(['2506', '202506', '25/06', '506', ''].map(formatYYYYMM)).toEqual([
      '202506',
      '202506',
      '202506',
      '202506',
      '',
    ]);
    expect(['202506', '20250620', ''].map(formatYYMM)).toEqual(['2506', '20250620', '']);
    expect(['250620', '20250620', '2506', ''].map(formatMMDD)).toEqual(['06-20', '06-20', '-', '-']);
  });

  it.each([
    ['202506', '2506', true],
    ['2506', '506', true],
    ['202506', '506', true],
    ['202506', '202606', false],
    ['', '2506', false],
  ])('%s and %s name one month: %s', (left, right, same) => {
    expect(isSameExpiryMonth(left, right)).toBe(same);
  });

  it('lists the forms of a month, and none for what is no month', () => {
    expect(['202605', '605'].map(expiryMonthCodeCandidates)).toEqual([
      ['2605', '605'],
      ['2605', '605'],
    ]);
    expect(['', null, '5', '12345', '2613'].flatMap(expiryMonthCodeCandidates)).toEqual([]);
  });

  it('marks the active expiry only in the same form', () => {
    const expiries = [{ exp: '202506', expDate: '20250520' }];
    expect(buildExpirationOptions(expiries, '202506')).toEqual([
      { value: '202506', label: '2506', isActive: true, expDate: '20250520' },
    ]);
    expect(buildExpirationOptions(expiries, '2506')[0]?.isActive).toBe(false);
  });
});

describe('time to expiry', () => {
  it('ends a bare date at the Shanghai close', () => {
    const toClose = 1 + 5 / 24;
    expect(calculateDTE('20260611')).toBeCloseTo(toClose, 9);
    expect(calculateDTE('2026-06-11')).toBeCloseTo(toClose, 9);
    expect(calculateDTE('2026-06-11T10:00:00')).toBeCloseTo(1, 9);
    expect(calculateDTE('2026-06-11T02:00:00Z')).toBeCloseTo(1, 9);
    expect(calculateDTE('20260609')).toBe(0);
    expect(calculateDTE('20260609', false)).toBeCloseTo(-19 / 24, 9);
    expect(calculateDTE('soon')).toBeNaN();
  });

  it.each([
    ['2026-06-10 17:12', '7小时'],
    ['2026-06-10 10:43', '43分钟'],
    ['2026-06-11 09:00', '1天'],
    ['2026-06-10 09:59', '已过期'],
    ['soon', '已过期'],
  ])('labels %s', (expiry, label) => {
    expect(calculateTimeRemaining(expiry)).toBe(label);
  });

  it('labels the days of rankings', () => {
    expect([0.5, 0.26, 0.01, 0, 2.5, 3.6, null].map(formatRankingDTE)).toEqual([
      '12小时',
      '6小时14分',
      '14分钟',
      '已过期',
      '3天',
      '4天',
      '-',
    ]);
  });
});

describe('contract codes', () => {
  it.each([
    ['M2509C3000', { productCode: 'M', expiration: '202509', right: 'C', strike: 3000 }],
    ['5100502506C3.5', { productCode: '510050', expiration: '202506', right: 'C', strike: 3.5 }],
    ['M:250915:C:3000', { productCode: 'M', expiration: '20250915', right: 'C', strike: 3000 }],
    ['m2509', { productCode: 'M', expiration: '202509' }],
    ['IF202506', { productCode: 'IF', expiration: '202506' }],
    ['SR509', { productCode: 'SR', expiration: '509' }],
    ['sr513', { productCode: 'SR513' }],
    ['IF202513', { productCode: 'IF202513' }],
    ['IF199912', { productCode: 'IF19', expiration: '209912' }],
    ['cu2509C70000', { productCode: 'CU2509C70000' }],
    ['202506', { productCode: '', expiration: '202506' }],
    ['510050', { productCode: '510050' }],
    ['159901', { productCode: '159901' }],
    ['510050202506', { productCode: '510050', expiration: '202506' }],
    ['', {}],
  ])('reads %s', (code, expected) => {
    expect(parseCompositeCode(code)).toEqual(expected);
  });

  it('reads back the symbols that it writes', () => {
    expect(parseCompositeCode(generateOptionSymbol('510050', '202506', 'P', 2.95))).toEqual({
      productCode: '510050',
      expiration: '202506',
      right: 'P',
      strike: 2.95,
    });
  });

  it('writes months as the exchange does', () => {
    const codes = [
      ['2509', 'czce'],
      ['202509', 'DCE'],
      ['ALL', 'CZCE'],
      ['', 'CZCE'],
    ] as const;
    expect(codes.map(([expiry, exchange]) => toNativeExpiryCode(expiry, exchange))).toEqual([
      '509',
      '2509',
      'ALL',
      '',
    ]);
  });

  it('finds the product in every form of code', () => {
    const symbols = ['M:202509', 'M2509', 'm2509-C-3000', 'IO2506-C-4000', '5100502506C3.5', '510050', ''];
    expect(symbols.map(extractProductUndFromSymbol)).toEqual(['M', 'M', 'M', 'IF', '510050', '510050', '']);
    expect(['cu', 'FUT_SHFE_CU', 'SHSE_510050', null].map(getCtpProductId)).toEqual(['cu', 'CU', '', '']);
  });
});

describe('resolveOptionSelectionContractCode', () => {
  const index = { productUnd: 'IF', productOpt: 'IO', exchange: 'CFFEX', isETF: false, isOverseas: false };
  const soy = { ...index, productUnd: 'M', productOpt: 'M', exchange: 'DCE' };
  const pick = { expiration: '202506', optionType: 'C', strike: 4000 };

  it.each([
    ['an index option', { ...pick, profile: index }, 'IO2506-C-4000'],
    [
      'the same code from the source',
      { ...pick, profile: index, contractCode: 'IO2506-C-4000' },
      'IO2506-C-4000',
    ],
    ["another contract's code", { ...pick, profile: index, contractCode: 'IO2506-C-4100' }, null],
    ['a fractional index strike', { ...pick, profile: index, strike: 4000.5 }, null],
    ['another option product', { ...pick, profile: { ...index, productOpt: 'HO' } }, null],
    [
      'the source code of a commodity',
      { ...pick, profile: soy, contractCode: ' m2506-C-4000 ' },
      'm2506-C-4000',
    ],
    ['a commodity without one', { ...pick, profile: soy }, 'M2506C4000'],
    ['no right', { ...pick, profile: soy, optionType: 'X' }, null],
    ['no profile', { ...pick, profile: null }, null],
  ])('%s', (_name, selection, expected) => {
    expect(resolveOptionSelectionContractCode(selection)).toBe(expected);
  });
});

describe('instruments of saved legs', () => {
  const option = { instr: 'IO:202506:C:4000', symbol: 'IF:250620:C:4000' };
  const future = { instr: 'M:202509', symbol: 'M2505' };
  const fund = { instr: '510050:202506', symbol: '510050' };

  it('reads options, futures and funds', () => {
    expect([option, future, fund, { symbol: 'M2509' }, { instr: '' }].map(parseInstrument)).toEqual([
      { type: 'option', productOpt: 'IO', exp: '202506', right: 'C', strike: '4000', productUnd: 'IF' },
      { type: 'future', productUnd: 'M', exp: '202509' },
      { type: 'etf', productUnd: '510050' },
      { type: 'future', productUnd: 'M', exp: '2509' },
      null,
    ]);
  });

  it('keys each by its own kind', () => {
    expect(getKeyFromType(option, 'option')).toBe('IO:202506:C:4000');
    expect(getKeyFromType(fund, 'etf')).toBe('510050:');
    expect(getKeyFromType(future, 'future')).toBe('M:202509');
    expect(getKeyFromType(future, 'option')).toBeNull();
  });

  it('asks for each instrument once', () => {
    expect(convertOrderItemsToInstruments([option, future, option, { instr: '' }])).toEqual([
      { type: 'option', productOpt: 'IO', exp: '202506', right: 'C', strike: '4000' },
      { type: 'future', productUnd: 'M', exp: '202509' },
    ]);
  });
});
