/*
 * Checks that strategies survive the trip through share links, builder addresses and saved
 * records. The first block runs every registered definition through all three and compares the
 * restored strategy with the one that was made; the later blocks pin exact texts, older link
 * forms, refusals and saved-trade data. Each test gets a frozen clock and a new context, as the
 * June and July 2025 contracts are fixed dates.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { StrategyDefinition as Kind, strategyRegistries } from '../definitions/catalog';
import type { StrategyContext } from '../instruments/strategy-context';
import { convertToStrategyDto, extractStrategyMetadata, saveStrategyUtils } from '../records/order-items';
import { isOptionItem } from '../strategy/item-kinds';
import { Strategy } from '../strategy/strategy';
import { createContext, freezeClock, JUNE } from '../test-market';
import { encodeBuilderRouteStrategy, parseBuilderColonStrategy, parseOptionSymbol } from './builder-text';
import {
  buildStrategySharePath,
  decodeStrategyShareRoute,
  parseShareSymbol,
  readStrategyShareRoute,
  resolveExpirationByExpiryDate,
} from './share-route';
import { encodeShareStrategy, toStrategyShareSource } from './share-source';

const PROFILE = {
  productOpt: 'CU',
  productUnd: 'CU',
  availableExpirations: [
    { exp: '202506', expDate: '20250625' },
    { exp: '202507', expDate: '20250725' },
  ],
};

/**
 * Set anew before each test; calling it afterwards undoes the frozen clock so that it does not
 * leak into the next test.
 */
let thaw: () => void;
let context: StrategyContext;
// The clock is frozen before the context is made, so nothing in the context can pick up the real
// time.
beforeEach(() => {
  thaw = freezeClock();
  context = createContext();
});
afterEach(() => thaw());

const read = ({ items }: Strategy) => items.map((item) => [item.symbol, item.quantity]);
/**
 * The URL constructor needs a base for a bare path, and its host plays no part. searchParams
 * undoes one level of percent escapes, so the decoder gets the text as it was before
 * encodeQueryValue.
 */
const paramsOf = (path: string) => Object.fromEntries(new URL(path, 'https://app').searchParams);

describe.each(strategyRegistries.map(([kind]) => [kind.slug, kind]))(
  '%s comes back the same',
  (_, definition) => {
    const create = () => {
      const strategy = definition.template!.create(JUNE.symbol, context);
      // A leg of 1 becomes 2, so its size has to be written out and read back instead of being
      // covered by the default.
      for (const item of strategy.items) item.quantity *= 2;
      return strategy;
    };

    it('from its link', () => {
      const strategy = create();
      const path = buildStrategySharePath({
        productUnd: 'CU',
        expiration: '2506',
        definitionId: definition.id,
        strategy: toStrategyShareSource(strategy.items, isOptionItem),
      });
      // The custom template yields no legs, and a strategy without legs has no link.
      if (definition === Kind.custom) return expect(path).toBeUndefined();
      const route = decodeStrategyShareRoute(paramsOf(path!));
      // The link was built with the month "2506", so this also covers its widening to six digits.
      expect(route).toMatchObject({ productCode: 'CU', expiration: '202506' });
      const restored = Strategy.fromDto(context, route!.strategyDto);
      expect(read(restored)).toEqual(read(strategy));
      expect(restored.definition).toBe(strategy.definition);
    });

    it('from its builder address', () => {
      const strategy = create();
      const text = encodeBuilderRouteStrategy(strategy.items, isOptionItem);
      if (definition === Kind.custom) return expect(text).toBeUndefined();
      // Compares quantities alone at this step; the symbols are compared below, after the full
      // decoding.
      const legs = parseBuilderColonStrategy(text)?.legs.map((leg) => leg.quantity);
      expect(legs).toEqual(strategy.items.map((item) => item.quantity));
      // No symbol is passed, so the product has to come from the strategy text. The id is a
      // string, as it is in a real address.
      const route = decodeStrategyShareRoute({ strategy: text, definitionId: String(definition.id) });
      expect(read(Strategy.fromDto(context, route!.strategyDto))).toEqual(read(strategy));
    });

    it('from its record', () => {
      const strategy = create();
      const [first] = strategy.items;
      // Closes one leg and leaves the others as they are, so a lost or misplaced closing price
      // would show. The custom strategy has no first leg.
      if (first) first.close = 1.5;
      const record = convertToStrategyDto(strategy, PROFILE, '202506', PROFILE.availableExpirations);
      // The trip through JSON drops undefined fields and class instances, so the record has to
      // hold all it needs as plain data.
      const restored = Strategy.fromDto(context, JSON.parse(JSON.stringify(record)));
      const all = ({ items }: Strategy) =>
        items.map((item) => [item.symbol, item.quantity, item.basis, item.close, item.enabled]);
      expect(all(restored)).toEqual(all(strategy));
      expect(restored.isCashSecured).toBe(strategy.isCashSecured);
    });
  },
);

describe('links', () => {
  it('spell out symbols and put the underlying first', () => {
    const strategy = Kind.coveredCall.template!.create(JUNE.symbol, context);
    // The items are reversed on purpose: the underlying must come first because of the encoder and
    // not because the template lists it first.
    const source = toStrategyShareSource(strategy.items.toReversed(), isOptionItem);
    // In the path below, the id 999 matches no definition, so the definitionId parameter is left
    // out while the strategy is still linked.
    expect(encodeShareStrategy(source)).toBe('CU2506,-CU:250625:C:105');
    expect(
      buildStrategySharePath({ productUnd: 'CU', expiration: '202506', definitionId: 999, strategy: source }),
    ).toBe('/strategy/builder?symbol=CU202506&strategy=CU2506%2C-CU%3A250625%3AC%3A105');
  });

  // The second row has escaped colons and a price, which the builder reader turns down, so product
  // and month come from the symbol. The third has no symbol and takes its product from the
  // strategy text.
  it.each([
    ['CU202506', 'CU:250625:C:82000,-CU2506', ['CU:250625:C:82000', 1, 'CU2506', -1]],
    ['CU,2506', 'CU%3A250625%3AC%3A82000x-2@95.5', ['CU:250625:C:82000', -2]],
    [undefined, '-CU:250625:C:82000x2,CU2506@75000', ['CU:250625:C:82000', -2, 'CU2506', 1]],
    ['510050202506', '510050:250625:P:2.95,510050x10000', ['510050:250625:P:2.95', 1, '510050', 10000]],
  ])('of older forms keep decoding: %s %s', (symbol, strategy, legs) => {
    const route = decodeStrategyShareRoute({ symbol, strategy });
    // Flattened to symbol, quantity, symbol, quantity, to match the lists in the table.
    expect(route?.strategyDto.items.flatMap((item) => [item.symbol, item.quantity])).toEqual(legs);
  });

  // The first two rows are refused before any leg is decoded: one has no strategy, the other gives
  // no product in either parameter. The rest fail inside StrategyDataParser, whose error message
  // becomes the reason.
  it.each([
    [{ symbol: 'CU2506' }, 'Strategy missing'],
    [{ symbol: '?', strategy: 'A%3AB' }, 'Symbol unreadable: ?'],
    [{ symbol: 'CU2506', strategy: 'CU:250625:C:82000xx' }, 'Invalid quantity'],
    [{ symbol: 'CU2506', strategy: '-CU:250625:C:82000x-2' }, 'Invalid quantity'],
    [{ symbol: 'CU2506', strategy: 'CU%E4' }, 'Invalid symbol'],
  ])('are refused with a reason: %j', (params, reason) => {
    const reading = readStrategyShareRoute(params);
    // A link that was read gives `true` here instead of a text, and toContain then fails, so an
    // accepted link cannot pass by accident.
    expect(reading.ok || reading.reason).toContain(reason);
    expect(decodeStrategyShareRoute(params)).toBeUndefined();
  });

  it('name product and month in several ways', () => {
    const june = { productCode: 'CU', expiration: '202506' };
    expect(['cu,2506', 'CU2506', 'CU202506'].map(parseShareSymbol)).toEqual([june, june, june]);
    // In turn: a product that starts with a digit without being six digits, a product without a
    // month, and a blank.
    expect([parseShareSymbol('1CU,2506'), parseShareSymbol('CU'), parseShareSymbol(' ')]).toEqual([
      undefined,
      undefined,
      undefined,
    ]);
    expect(resolveExpirationByExpiryDate(PROFILE.availableExpirations, '250725')).toBe('202507');
  });

  it('tell options from other symbols', () => {
    const parts = { productCode: 'CU', expiryDate: '250625', optionType: 'C', strike: '82000' };
    expect(parseOptionSymbol('-cu:250625:c:82000x2')).toEqual({ ...parts, quantity: -2 });
    expect(parseOptionSymbol('CU250625C82000')).toEqual({ ...parts, quantity: 1 });
    expect(parseOptionSymbol('CU2506')).toEqual({ productCode: 'CU2506' });
    // One unreadable part voids the strategy although CU2506 alone would be a valid leg.
    expect(parseBuilderColonStrategy('CU2506,what?')).toBeUndefined();
  });
});

describe('saved trades', () => {
  it('name the strike that is held and the month of each leg', () => {
    const strategy = Kind.calendarCallSpread.template!.create(JUNE.symbol, context);
    // The wish is 101 but the leg holds 100, and the saved symbols must show what is held.
    strategy.options[0]!.desiredStrike = 101;
    const spec = saveStrategyUtils.getSaveTradeSpec(strategy, PROFILE, '202506');
    expect(spec.strategy.items.map((item) => item.instr)).toEqual(['CU:202506:C:100', 'CU:202507:C:100']);
    // The spec itself carries a full date, while the metadata read back from the strategy text
    // gives the month.
    expect(spec).toMatchObject({ expiration: '2025-06-25', definitionId: Kind.calendarCallSpread.id });
    expect(extractStrategyMetadata(JSON.stringify(spec.strategy))).toEqual({
      productUnderlying: 'CU',
      expiration: '202506',
    });
  });

  it('that cannot be read have no metadata', () => {
    // Keeps the expected error out of the test output and counts it.
    const report = vi.spyOn(console, 'error').mockImplementation(() => {});
    expect(extractStrategyMetadata('{')).toEqual({});
    expect(report).toHaveBeenCalledOnce();
    // Restored here so that console.error works again for whatever runs next.
    report.mockRestore();
    expect(extractStrategyMetadata({ items: [] })).toEqual({});
  });
});
