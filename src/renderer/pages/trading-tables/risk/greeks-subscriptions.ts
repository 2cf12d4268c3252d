import { normalizeCode } from '@/ctp-trading/vocabulary/parse';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { isShortSeriesOption, parseOptionInstrumentParts } from '@/shared-core/instruments/instrument-id';
import type { PositionRiskEntry } from './risk-context';

/** One stream of greeks serves all options held of a product and month. */
export interface GreeksSubscription {
  readonly key: string;
  readonly productUnd: string;
  readonly expiration: string;
  readonly instrumentIds: readonly string[];
  readonly instrumentIdByStrikeSide: ReadonlyMap<string, string>;
}

/** "c:3000.0" is "C:3000". */
export function normalizeStrikeSide(key: string): string {
  const [right = '', strike = ''] = key.split(':');
  const number = Number(strike);
  return `${normalizeCode(right)}:${strike.trim() && Number.isFinite(number) ? number : strike.trim()}`;
}

export function buildPositionRiskSubscriptions(entries: readonly PositionRiskEntry[]): GreeksSubscription[] {
  const groups = new Map<
    string,
    { productUnd: string; expiration: string; ids: Set<string>; sides: Map<string, string> }
  >();
  for (const { position, context } of entries) {
    const { isOption, productUnd, expiration } = context;
    if (!isOption || !productUnd || !expiration || !formatYYMM(expiration)) continue;
    const key = `${productUnd}\0${expiration}`;
    const group = groups.get(key) ?? { productUnd, expiration, ids: new Set(), sides: new Map() };
    groups.set(key, group);
    group.ids.add(position.instrumentId);
    const option = parseOptionInstrumentParts(position.instrumentId);
    if (option && !isShortSeriesOption(position.instrumentId)) {
      group.sides.set(normalizeStrikeSide(`${option.right}:${option.strike}`), position.instrumentId);
    }
  }
  return [...groups].map(([key, { productUnd, expiration, ids, sides }]) => ({
    key,
    productUnd,
    expiration,
    instrumentIds: [...ids].sort((one, other) => one.localeCompare(other)),
    instrumentIdByStrikeSide: sides,
  }));
}

export const identifySubscriptions = (subscriptions: readonly GreeksSubscription[]): string =>
  subscriptions.map(({ key, instrumentIds }) => `${key}\0${instrumentIds.join(',')}`).join('|');
