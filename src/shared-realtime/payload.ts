import { gunzipSync } from 'fflate';
import { parseJsonWithNaN } from '@/http/client/parse-answer';
import { DATA_SOURCES, type DataSource } from '@/http/live/live-contract';
import { isRecord, toFigureOrNull } from '@/shared-core/records';
import type { StreamRecord } from './subscription-filter';
import { isDataSource, readTopicSource } from './topics';

export interface RealtimeMessage {
  topic: string;
  source: DataSource;
  data: StreamRecord | StreamRecord[];
}

/** The text of a payload, gzipped or plain. */
export function decodeRealtimePayloadText(payload: unknown): string | null {
  if (!(payload instanceof Uint8Array)) return null;
  const utf8 = new TextDecoder('utf-8', { fatal: true });
  try {
    return utf8.decode(gunzipSync(payload));
  } catch {
    // not gzipped
  }
  try {
    return utf8.decode(payload);
  } catch (error) {
    console.error('[MQTT] payload 解码失败', error);
    return null;
  }
}

export function parseJson(text: string): unknown {
  try {
    return parseJsonWithNaN(text);
  } catch {
    return undefined;
  }
}

/** Gives none for what is no message of a known source. */
export function parseRealtimePayload(
  rawText: string,
  topic: string,
  topicPrefix: string,
): RealtimeMessage | null {
  const value = parseJson(rawText);
  const enveloped = isRecord(value) && value.t === 'live' && isDataSource(value.s);
  const source = enveloped ? (value.s as DataSource) : readTopicSource(topic, topicPrefix);
  const content = enveloped ? value.d : value;
  if (!source || typeof content !== 'object' || content === null) return null;
  return { topic, source, data: adaptRealtimePayloadBySource(source, content) };
}

/** Canonical texts that some senders call by another name. */
const ALIASES: Record<DataSource, readonly (readonly [field: string, alias: string])[]> = {
  [DATA_SOURCES.DATAVIEW]: [['instr', 'symbol']],
  [DATA_SOURCES.FITTERPORT]: [['sym', 'symbol']],
  [DATA_SOURCES.OPTIONGREEKS]: [['prodUnd', 'prod_und']],
  [DATA_SOURCES.OPTIONFLOW]: [
    ['instr', 'instrument'],
    ['contract_code', 'instrument'],
  ],
  [DATA_SOURCES.CTAMAP]: [['prodUnd', 'product_und']],
};

/** The figures of a price that charts and lists live on, each under the names that senders give it. */
const PRICE_NAMES = {
  value: ['value', 'last_trade_price', 'close', 'price'],
  volume: ['volume', 'vol'],
  open: ['open', 'open_price'],
  high: ['high', 'high_price', 'highest_price'],
  low: ['low', 'low_price', 'lowest_price'],
  pre_close: ['pre_close', 'pre_close_price'],
  bid: ['bid'],
  ask: ['ask'],
  oi: ['oi'],
} as const;

function readPrice(record: Record<string, unknown>): void {
  for (const [field, names] of Object.entries(PRICE_NAMES)) {
    const figure = names.map((name) => toFigureOrNull(record[name])).find((value) => value !== null);
    if (figure !== undefined) record[field] = figure;
  }
}

function adaptRecord(source: DataSource, received: StreamRecord): StreamRecord {
  const record: Record<string, unknown> = { ...received };
  for (const [field, alias] of ALIASES[source]) {
    if (typeof record[alias] === 'string' && typeof record[field] !== 'string') record[field] = record[alias];
  }
  if (source === DATA_SOURCES.DATAVIEW) readPrice(record);
  if (source === DATA_SOURCES.FITTERPORT && typeof record.exp === 'number') record.exp = String(record.exp);
  if (source === DATA_SOURCES.OPTIONGREEKS) {
    if (record.expiryMonth && typeof record.expiry_month !== 'string') {
      record.expiry_month = String(record.expiryMonth);
    }
    record.optiongreeks ??= record.greeks;
  }
  return record;
}

export function adaptRealtimePayloadBySource(
  source: DataSource,
  data: object,
): StreamRecord | StreamRecord[] {
  if (Array.isArray(data)) return data.filter(isRecord).map((record) => adaptRecord(source, record));
  return adaptRecord(source, data as StreamRecord);
}
