import { DATA_SOURCES } from '@/http/live/live-contract';
import { formatTime, HOUR_MS } from '@/shared-core/clock';
import { toFiniteNumber } from '@/shared-core/format/numbers';
import { isValidOhlc } from '@/shared-core/series/price-checks';
import type { RealtimeContextValue } from '@/shared-realtime/realtime-context';
import { recordTime } from '@/shared-realtime/record-time';
import { equals, type StreamRecord } from '@/shared-realtime/subscription-filter';
import type { LiveTick } from './live-bar';
import type { QuoteSource } from './live-feed';

/** What was held over a break says nothing about now. */
const STALE_AFTER_MS = HOUR_MS;

/** A record of the service in the form of an exchange's quote. Lots that it doesn't name are no number. */
function toTick(record: StreamRecord | null, arrivedAt: number | undefined): LiveTick | undefined {
  if (!record) return undefined;
  const time = recordTime(record, arrivedAt);
  if (Date.now() - time >= STALE_AFTER_MS) return undefined;
  const figure = (name: string, missing = 0) => toFiniteNumber(record[name], missing);
  const [open, high, low] = [figure('open'), figure('high'), figure('low')];
  return {
    instrumentId: String(record.instr),
    lastPrice: figure('value'),
    openPrice: open,
    preSettlementPrice: 0,
    preClose: figure('pre_close'),
    bidPrice1: figure('bid'),
    bidVolume1: 0,
    askPrice1: figure('ask'),
    askVolume1: 0,
    volume: figure('volume', Number.NaN),
    openInterest: figure('oi', Number.NaN),
    updateTime: formatTime(time, 'HH:mm:ss'),
    ...(isValidOhlc(open, high, low, record.value) && { day: { open, high, low } }),
  };
}

const filterOf = (instrument: string) => ({ instr: equals(instrument) });

/** The service's live prices, which come about once a second: by its own names for futures and funds. */
export class ServiceQuotes implements QuoteSource {
  readonly #realtime: Pick<RealtimeContextValue, 'subscribe' | 'getLastData'>;
  /** When the last record of each instrument came. */
  readonly #arrivals = new Map<string, number>();

  constructor(realtime: Pick<RealtimeContextValue, 'subscribe' | 'getLastData'>) {
    this.#realtime = realtime;
  }

  getLatest(instrument: string): LiveTick | undefined {
    const record = this.#realtime.getLastData(DATA_SOURCES.DATAVIEW, filterOf(instrument));
    return toTick(record, this.#arrivals.get(instrument));
  }

  subscribeInstrument(instrument: string, listener: () => void): () => void {
    const hear = (_: StreamRecord, arrivedAt = Date.now()) => {
      this.#arrivals.set(instrument, arrivedAt);
      listener();
    };
    return this.#realtime.subscribe(DATA_SOURCES.DATAVIEW, filterOf(instrument), hear);
  }

  isSparse(): boolean {
    return true;
  }
}
