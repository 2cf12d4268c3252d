import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { StrategyDefinition as Kind } from '../definitions/catalog';
import { getStrategyMetrics } from '../display/strategy-metrics';
import type { MarketDataDto } from '../instruments/market-data';
import type { OptionLeg } from '../legs/leg-types';
import { saveStrategyUtils } from '../records/order-items';
import { OutputType } from '../strategy/output-type';
import { generatePricePoints } from '../table/price-points';
import { formatTableData } from '../table/profit-table';
import { createStrategyTimelineResult, generateTimeline } from '../table/timeline';
import { createMarketData, freezeClock, JULY, JUNE } from '../test-market';
import type { InitializeRequest, StrategySessionDeps, StructureRequest } from './session-types';
import { StrategySessionController } from './strategy-session-controller';
import { VendorStrategyAdapter } from './vendor-strategy-adapter';

const PROFILE = {
  productOpt: 'CU',
  productUnd: 'CU',
  productAlias: '沪铜',
  availableExpirations: [
    { exp: '202506', expDate: '20250625' },
    { exp: '202507', expDate: '20250725' },
  ],
};

let thaw: () => void;
let adapter: VendorStrategyAdapter;
let deps: StrategySessionDeps;
let controller: StrategySessionController;

beforeEach(() => {
  thaw = freezeClock();
  adapter = new VendorStrategyAdapter();
  deps = {
    adapter,
    computeBundle({ outputType, impliedRange, tableWidth, tableHeight }) {
      const strategy = adapter.assertCurrentStrategy();
      const timeline = generateTimeline(strategy.earliestSeries!, tableWidth);
      const pricePoints = generatePricePoints(tableHeight, strategy, impliedRange.currentValue);
      const request = { pricingTimes: timeline.times, pricePoints, outputType };
      const { table, rows, maxValue, minValue } = adapter.calculateStrategyTableData(request);
      return {
        timeline: createStrategyTimelineResult(timeline),
        table: formatTableData(timeline, rows, table, maxValue, minValue),
      };
    },
    getMetrics: (format) => getStrategyMetrics(adapter.assertCurrentStrategy().stats, format),
    clearCache: vi.fn(),
  };
  controller = new StrategySessionController(deps);
});
afterEach(() => thaw());

const leg = (change: Partial<OptionLeg>): OptionLeg => ({
  id: `${change.optionType}${change.strike}${change.expiration}`,
  symbol: '',
  strike: 100,
  optionType: 'C',
  expiration: '202506',
  orderSide: 'buy',
  quantity: 1,
  ...change,
});

const structure = (change: Partial<StructureRequest> = {}): StructureRequest => ({
  definitionId: 1,
  optionLegs: [leg({ price: 3 })],
  underlyingLegs: [],
  marketDataDto: createMarketData(),
  activeProfile: PROFILE,
  activeExpiration: '202506',
  ivMultiplier: 1,
  ...change,
});

const view = {
  outputType: OutputType.ProfitLoss,
  ivMultiplier: 1,
  revision: 1,
  includeFullSeries: false,
  activeProfile: PROFILE,
  optionLegs: [],
};

const initial = (change: Partial<InitializeRequest> = {}): InitializeRequest => ({
  ...view,
  definitionId: Kind.bullCallSpread.id,
  marketDataDto: createMarketData(),
  activeExpiration: '202506',
  availableExpirations: PROFILE.availableExpirations,
  productUnd: 'CU',
  ...change,
});

const items = () =>
  controller.getCurrentStrategy()?.items.map((item) => [item.symbol, item.quantity, item.basis]);

describe('a session on order legs', () => {
  it('prices each leg in its own month, whichever is active', () => {
    const optionLegs = [
      leg({ expiration: '202507', orderSide: 'sell', quantity: 2, price: 4 }),
      leg({ price: 0 }),
      leg({ strike: 105, expiration: '202507', price: -1 }),
    ];
    const underlyingLegs = [
      { id: 'u', symbol: 'CU2506', orderSide: 'sell' as const, quantity: 1, price: 99 },
    ];
    for (const activeExpiration of ['202506', '202507']) {
      controller.syncStructureFromLegs(structure({ optionLegs, underlyingLegs, activeExpiration }));
      const askOf = (symbol: string) => adapter.currentContext!.instruments.getOption(symbol)!.quote.ask;
      expect(items()).toEqual([
        [activeExpiration === '202506' ? 'CU2506' : 'CU2507', -1, 99],
        ['CU:250725:C:100', -2, 4],
        ['CU:250625:C:100', 1, askOf('CU:250625:C:100')],
        ['CU:250725:C:105', 1, askOf('CU:250725:C:105')],
      ]);
    }
  });

  it('builds once for the same legs and contracts', () => {
    expect(controller.syncStructureFromLegs(structure())).toBe(true);
    const strategy = controller.getCurrentStrategy();
    const moved = createMarketData([{ ...JUNE, last: 101 }, JULY]);
    expect(controller.syncStructureFromLegs(structure({ marketDataDto: moved }))).toBe(false);
    expect(controller.refreshMarketData(moved)).toBe(true);
    expect(controller.getCurrentStrategy()).toBe(strategy);
    expect(strategy?.underlying?.quote.last).toBe(101);
    expect(controller.syncStructureFromLegs(structure({ optionLegs: [leg({ quantity: 2 })] }))).toBe(true);
    expect(adapter.currentContext?.strategies.size).toBe(1);
  });

  it("puts a leg on the contract that it names, at that contract's price", () => {
    const future = (contract_code: string, price?: number | null) => {
      const leg = { id: 'u', symbol: '', orderSide: 'buy' as const, quantity: 1, price, contract_code };
      return structure({ optionLegs: [], underlyingLegs: [leg] });
    };
    const getProfit = () => {
      const strategy = controller.getCurrentStrategy()!;
      return strategy.getTheoreticalAs(strategy.underlying!.quote.last, 0, OutputType.ProfitLoss);
    };
    for (const price of [undefined, 0, 102]) {
      controller.syncStructureFromLegs(future('CU2507', price));
      expect([items(), getProfit()]).toEqual([[['CU2507', 1, 102]], 0]);
    }
    controller.syncStructureFromLegs(future('CU2507', null));
    expect([items(), getProfit()]).toEqual([[['CU2507', 1, Number.NaN]], Number.NaN]);

    const later = createMarketData([JUNE, JULY, { ...JULY, symbol: 'CU2508', last: 103 }]);
    delete (later.context.i.c as Record<string, unknown>).CU2508;
    const request = { ...future('cu2508'), activeExpiration: '202508', marketDataDto: later };
    controller.syncStructureFromLegs(request);
    expect([items(), getProfit()]).toEqual([[['CU2508', 1, 103]], 0]);
    expect(() => controller.syncStructureFromLegs(future('CU2512'))).toThrow('缺少 CU2512 的行情');

    const withoutCodes = createMarketData();
    for (const underlying of withoutCodes.context.i.i) delete underlying.cc;
    const symbols = ['cu2507', 'CU'].map((code) => {
      controller.syncStructureFromLegs({ ...future(code), marketDataDto: withoutCodes });
      return items()![0];
    });
    expect(symbols).toEqual([
      ['CU2507', 1, 102],
      ['CU2506', 1, 100],
    ]);
  });

  it('takes new costs with new quotes where nobody typed one, and no data without a leg or a price', () => {
    const optionLegs = [leg({ price: 3 }), leg({ strike: 105, expiration: '202507' })];
    controller.syncStructureFromLegs(structure({ optionLegs }));
    const before = items();
    for (const months of [[JUNE], [{ ...JUNE, last: 0 }, JULY]]) {
      expect(controller.refreshMarketData(createMarketData(months))).toBe(false);
    }
    expect(items()).toEqual(before);
    const moved = createMarketData([JUNE, { ...JULY, last: 106 }]);
    expect(controller.refreshMarketData(moved)).toBe(true);
    const { ask } = adapter.currentContext!.instruments.getOption('CU:250725:C:105')!.quote;
    expect(items()?.map(([, , basis]) => basis)).toEqual([3, ask]);
    expect(ask).toBeGreaterThan(before![1]![2] as number);
  });

  it('waits for its data and keeps what it has', () => {
    controller.syncStructureFromLegs(structure());
    expect(controller.syncStructureFromLegs(structure({ marketDataDto: null }))).toBe(false);
    expect(items()).toHaveLength(1);
  });

  it.each([
    [{ optionLegs: [] }, 'INVALID_INPUT', '没有有效的策略腿'],
    [{ activeExpiration: '202512' }, 'MISSING_SYMBOL', '无法生成策略符号'],
    [{ definitionId: 999 }, 'INVALID_INPUT', '未找到策略定义: 999'],
    [
      { marketDataDto: createMarketData([JUNE]), optionLegs: [leg({ expiration: '202507' })] },
      'INVALID_INPUT',
      '缺少 202507 到期月的期权数据',
    ],
    [
      { underlyingLegs: [{ id: 'u', symbol: '', orderSide: 'buy', quantity: 1, price: Number.NaN }] },
      'BUILD_FAILED',
      '策略构建失败',
    ],
  ] as const)('is empty after a failure: %#', (change, code, message) => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    controller.syncStructureFromLegs(structure());
    expect(() => controller.syncStructureFromLegs(structure(change as Partial<StructureRequest>))).toThrow(
      expect.objectContaining({ name: 'StrategySessionError', code, message }),
    );
    expect(controller.getCurrentStrategy()).toBeUndefined();
    expect(() => controller.recompute(view)).toThrow('策略尚未初始化');
    vi.restoreAllMocks();
  });
});

describe('a session on a definition', () => {
  it('computes everything that its views show', () => {
    const output = controller.initializeFromDto(initial({ ivMultiplier: 1.5 }));
    expect(output).toMatchObject({
      underlyingPrice: 100,
      underlyingPreClose: 100,
      currentIv: 0.25,
      strategyName: '沪铜:250625 看涨牛市价差 100/105',
      settlementDate: 'CU:250625',
    });
    expect(output.tableData.rows.length).toBeGreaterThan(20);
    expect(output.timelinePoints.at(-1)?.dte).toBe(0);
    expect(output.metrics).toMatchObject({ maxLoss: expect.stringMatching(/^￥/) });
    expect(controller.getCurrentStrategy()?.getIvMultiplier()).toBe(1.5);
  });

  it('restores a record in place of the template', () => {
    const record = { symbol: 'CU2506', items: [{ symbol: 'CU:250725:P:95', quantity: -2, basis: 1.5 }] };
    controller.initializeFromDto(initial({ initialStrategyDto: record }));
    expect(items()).toEqual([['CU:250725:P:95', -2, 1.5]]);
    controller.initializeFromDto(initial({ initialStrategyDto: record, clearStrategyDto: true }));
    expect(items()).toHaveLength(2);

    const unknown = { symbol: 'CU2506', items: [{ symbol: 'CU:250625:P:1', quantity: 1 }] };
    expect(() => controller.initializeFromDto(initial({ overrideDto: unknown }))).toThrow(
      expect.objectContaining({
        code: 'BUILD_FAILED',
        causeDetail: new Error('Symbol CU:250625:P:1 not found in context'),
      }),
    );
  });

  it("adds the page's contract to a restored strategy of another month", () => {
    const record = { symbol: 'CU2506', items: [{ symbol: 'CU:250725:P:95', quantity: 1 }] };
    controller.initializeFromDto(initial({ initialStrategyDto: record }));
    controller.runMutation({ type: 'add-equity', quantity: 1 });
    const strategy = controller.getCurrentStrategy()!;
    expect(strategy.equities[0]?.symbol).toBe('CU2506');
    const { items } = saveStrategyUtils.getSaveTradeSpec(strategy, PROFILE, '202507').strategy;
    expect(items.map(({ instr }) => instr).sort()).toEqual(['CU:202506', 'CU:202507:P:95']);
  });

  it('keeps an empty strategy in its month, also when it is restored', () => {
    const july = { definitionId: Kind.custom.id, activeExpiration: '202507' };
    const add = () => {
      controller.runMutation({ type: 'add-option', strike: 100, optionType: 1, quantity: 1 });
      const strategy = controller.getCurrentStrategy()!;
      expect(strategy.items.at(-1)?.symbol).toBe('CU:250725:C:100');
      return strategy;
    };
    expect(controller.initializeFromDto(initial(july)).settlementDate).toBe('CU:250725');
    const strategy = add();
    strategy.remove(strategy.items[0]!);
    const { strategy: empty } = saveStrategyUtils.getSaveTradeSpec(strategy, PROFILE, '202507');
    expect(controller.initializeFromDto(initial({ ...july, overrideDto: empty }))).toMatchObject({
      underlyingPrice: 102,
      settlementDate: 'CU:250725',
    });
    add();
  });

  it('adds options to the underlying in the active month', () => {
    const fund = { symbol: '510050', last: 100, shares: 10_000 };
    const data = createMarketData([{ ...fund, exp: '250625' }]);
    const later = createMarketData([{ ...fund, exp: '250725' }]);
    data.context.i.c = { 510050: [data, later].flatMap(({ context }) => context.i.c!['510050']!) };
    adapter.changeDefinition(Kind.longEquity.id);
    const strategy = adapter.initialize('510050', data, 60);
    adapter.addOption(100, 1, -1);
    expect(strategy.options[0]?.instrument.series.expiration.string).toBe('250725');
  });

  it('computes again only when something changed', () => {
    controller.initializeFromDto(initial());
    expect(controller.recompute(view)).toBeUndefined();
    expect(controller.recompute(view, true)).toBeDefined();
    expect(controller.recompute({ ...view, revision: 2 })).toBeDefined();
    const range = { currentValue: 0.2, min: 0.01, max: 0.5 };
    expect(controller.recompute({ ...view, revision: 2, range })).toBeDefined();
    expect(
      controller.recompute({ ...view, revision: 2, range: { max: 0.5, min: 0.01, currentValue: 0.2 } }),
    ).toBe(undefined);
  });

  it('changes legs by command', () => {
    controller.initializeFromDto(initial());
    const [call] = controller.getCurrentStrategy()!.options;
    const run = (command: Parameters<typeof controller.runMutation>[0]) => controller.runMutation(command);
    expect(run({ type: 'set-iv-multiplier', value: 2 })).toEqual({ structuralChange: false });
    expect(run({ type: 'update-option-strike', item: call!, desiredStrike: 95 })).toEqual({
      structuralChange: true,
    });
    const moved = run({ type: 'update-option-expiration', item: call!, newExpirationDate: '250725' });
    expect(moved.mutationResult?.symbol).toBe('CU:250725:C:95');
    run({ type: 'add-equity', quantity: -1 });
    run({ type: 'remove-item', item: moved.mutationResult! });
    expect(items()?.map(([symbol, quantity]) => [symbol, quantity])).toEqual([
      ['CU:250625:C:105', -1],
      ['CU2506', -1],
    ]);
    const failing = { type: 'add-option', strike: 100, optionType: 1, quantity: 1 } as const;
    vi.spyOn(adapter, 'addOption').mockImplementation(() => {
      throw new Error('broken');
    });
    expect(() => run(failing)).toThrow(
      expect.objectContaining({ code: 'MUTATION_FAILED', message: '策略变更失败' }),
    );
  });

  it('reads data whose chain still stands under the bare product', () => {
    const unnamed = (last: number): MarketDataDto => {
      const data = createMarketData([{ ...JUNE, last }, JULY]);
      data.context.i.c = { CU: data.context.i.c!.CU2506! };
      return data;
    };
    controller.initializeFromDto(initial({ marketDataDto: unnamed(100) }));
    expect(controller.refreshMarketData(unnamed(103))).toBe(true);
    expect(controller.getCurrentStrategy()?.underlying?.quote.last).toBe(103);
  });
});

it('leaves the adapter alone without a strategy', () => {
  expect(controller.refreshMarketData(createMarketData())).toBe(false);
  expect(adapter.currentContext).toBeUndefined();
  expect(() => adapter.resetStrategyDto({ symbol: '', items: [] })).toThrow('缺少 market-data context');
  expect(() => adapter.changeDefinition(Kind.longCalls.id)).toThrow('未找到策略定义: ');
});
