import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { OptionGreeksMessage } from '@/shared-core/quotes/live-merges';
import { isRecord } from '@/shared-core/records';
import type { OptionChainModel } from '../../../shared/option-chain-parts/model/chain-model';
import type { OptionChainActivitySample } from './activity-tracker';
import { parseOptionChainProviderTime } from './provider-time';

/** What the provider calls the figures. */
const SOURCE_FIELDS = { volume: 'volume', bid: 'mbid', ask: 'mask', last: 'last' } as const;
type UnknownRecord = Record<string, unknown>;
const OPTION_KEY = /^([CP]):(\d+(?:\.\d+)?)$/;

const figuresOf = (entry: UnknownRecord) =>
  Object.fromEntries(
    Object.entries(SOURCE_FIELDS).flatMap(([metric, field]) => {
      const value = entry[field];
      return Object.hasOwn(entry, field) ? [[metric, isFiniteNumber(value) ? value : null]] : [];
    }),
  );

/** The contract of the chain that an entry names for sure. */
function findOption(key: string, entry: UnknownRecord, { staticRows, quotesByCode }: OptionChainModel) {
  const [, side, text] = OPTION_KEY.exec(key) ?? [];
  const strike = Number(text);
  const [row, other] = staticRows.filter((candidate) => candidate.strike === strike);
  if (!side || !(strike > 0) || !row || other) return undefined;
  const quote = quotesByCode.get(side === 'C' ? row.callCode : row.putCode);
  const named = typeof entry.contract_code === 'string' ? entry.contract_code.trim() : '';
  return quote && (!named || named === quote.contract_code.trim()) ? `${side}:${strike}` : undefined;
}

/** What a message says of the chain's options. Null when it has figures, but no time: nobody knows of when they are. */
export function readOptionChainActivitySamples(
  message: OptionGreeksMessage,
  model: OptionChainModel,
  receivedAtMs: number,
): OptionChainActivitySample[] | null {
  const { optiongreeks } = message;
  const entries = isRecord(optiongreeks)
    ? Object.entries(optiongreeks).filter((entry): entry is [string, UnknownRecord] => isRecord(entry[1]))
    : [];
  if (!entries.some(([, entry]) => Object.keys(figuresOf(entry)).length > 0)) return [];
  const providerTimeMs = parseOptionChainProviderTime(message.last_update);
  if (providerTimeMs === null) return null;

  const samples = new Map<string, OptionChainActivitySample>();
  const ambiguous = new Set<string>();
  for (const [name, entry] of entries) {
    const key = findOption(name, entry, model);
    if (!key) continue;
    if (samples.has(key)) ambiguous.add(key);
    const figures = figuresOf(entry);
    if (Object.keys(figures).length > 0) samples.set(key, { ...figures, key, providerTimeMs, receivedAtMs });
  }
  return [...samples.values()].filter(({ key }) => !ambiguous.has(key));
}
