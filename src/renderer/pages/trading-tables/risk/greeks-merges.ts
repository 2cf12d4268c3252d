import { normalizeContractCode } from '@/ctp-trading/vocabulary/parse';
import {
  type LiveMarketDto,
  normalizeOptionChainContracts,
  type OptionQuoteDto,
  type OptionSeriesDto,
} from '@/shared-core/quotes/market-dto';
import { isRecord, toFigureOrNull } from '@/shared-core/records';
import type { StreamRecord } from '@/shared-realtime/subscription-filter';
import { type GreeksSubscription, normalizeStrikeSide } from './greeks-subscriptions';

/** Only numbers that are known. */
export type GreeksSnapshot = Readonly<Partial<Record<'delta' | 'gamma' | 'vega' | 'theta' | 'fwd', number>>>;
/** By contract code, as the trading front writes it. */
export type GreeksByInstrument = ReadonlyMap<string, GreeksSnapshot>;

const QUOTE_FIELDS = { delta: 'de', gamma: 'ga', vega: 've', theta: 'th', fwd: 'f' } as const;
const FIELDS = Object.keys(QUOTE_FIELDS) as (keyof typeof QUOTE_FIELDS)[];

function readSnapshot(read: (field: keyof typeof QUOTE_FIELDS) => unknown): GreeksSnapshot | null {
  const known = FIELDS.map((field) => [field, toFigureOrNull(read(field))] as const).filter(
    ([, value]) => value !== null,
  );
  return known.length > 0 ? (Object.fromEntries(known) as GreeksSnapshot) : null;
}

/** A message of the stream over what is known. The same map when it says nothing of these contracts. */
export function mergePositionRiskGreeks(
  current: GreeksByInstrument,
  { optiongreeks }: StreamRecord,
  { instrumentIds, instrumentIdByStrikeSide }: GreeksSubscription,
): GreeksByInstrument {
  if (!isRecord(optiongreeks)) return current;
  const byCode = new Map(instrumentIds.map((id) => [normalizeContractCode(id), id]));
  let merged: Map<string, GreeksSnapshot> | undefined;
  for (const [key, value] of Object.entries(optiongreeks)) {
    if (!isRecord(value)) continue;
    const code = typeof value.contract_code === 'string' ? normalizeContractCode(value.contract_code) : '';
    const id = byCode.get(code) ?? instrumentIdByStrikeSide.get(normalizeStrikeSide(key));
    const patch = id && readSnapshot((field) => value[field]);
    if (!id || !patch) continue;
    merged ??= new Map(current);
    merged.set(id, { ...merged.get(id), ...patch });
  }
  return merged ?? current;
}

/** The greeks of these contracts in a product's chain. */
export function extractGreeksSnapshotFromDto(
  dto: Pick<LiveMarketDto, 'context'>,
  instrumentIds: ReadonlySet<string>,
): GreeksByInstrument {
  const chains = dto.context?.i?.c;
  const found = new Map<string, GreeksSnapshot>();
  if (!chains || instrumentIds.size === 0) return found;
  const byCode = new Map([...instrumentIds].map((id) => [normalizeContractCode(id), id]));
  const take = (quote: OptionQuoteDto | null | undefined) => {
    const id = quote?.cc ? byCode.get(normalizeContractCode(quote.cc)) : undefined;
    const snapshot = id && quote && readSnapshot((field) => quote[QUOTE_FIELDS[field]]);
    if (id && snapshot) found.set(id, snapshot);
  };
  for (const listed of Object.values(chains)) {
    for (const { s: strikes } of normalizeOptionChainContracts(listed as OptionSeriesDto)) {
      for (const { c, p } of Object.values(strikes ?? {})) {
        take(c);
        take(p);
      }
    }
  }
  return found;
}

/** The older values fill in what the newer ones lack. */
export function mergeGreeksBaseline(
  newer: GreeksByInstrument,
  older: GreeksByInstrument,
): GreeksByInstrument {
  const additions = [...older].filter(([id, snapshot]) =>
    Object.keys(snapshot).some((field) => newer.get(id)?.[field as keyof GreeksSnapshot] === undefined),
  );
  if (additions.length === 0) return newer;
  return new Map([
    ...newer,
    ...additions.map(([id, snapshot]) => [id, { ...snapshot, ...newer.get(id) }] as const),
  ]);
}
