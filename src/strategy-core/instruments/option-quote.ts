import type { OptionQuoteDto } from '@/shared-core/quotes/market-dto';
import { toTextOrNull } from '@/shared-core/records';
import { InstrumentQuote } from './instrument';
import { readFigure as read, readPrice } from './market-data';

/** The service marks a volatility that it doesn't know with this figure. */
const UNKNOWN_VOLATILITY = 100;

function readVolatility(value: OptionQuoteDto['iv']): number {
  const volatility = read(value);
  return volatility > 0 && volatility !== UNKNOWN_VOLATILITY ? volatility : Number.NaN;
}

/** Only a quote with both sides has a middle. */
function midFromBidAsk(bid: number, ask: number): number {
  return bid > 0 && ask > 0 ? (bid + ask) / 2 : Number.NaN;
}

export class OptionQuote extends InstrumentQuote {
  #bid = Number.NaN;
  #ask = Number.NaN;
  #mark = Number.NaN;
  oi = 0;
  volume = 0;
  prevClose = Number.NaN;
  /** Forward price of the underlying for this option. */
  fwd = Number.NaN;
  /** In percent points; not a number when nobody knows it. */
  iv = Number.NaN;
  delta = Number.NaN;
  gamma = Number.NaN;
  theta = Number.NaN;
  vega = Number.NaN;
  contract_code = '';

  static fromDto(dto: OptionQuoteDto | null | undefined): OptionQuote {
    const quote = new OptionQuote();
    if (!dto) return quote;
    quote.setPrices(readPrice(dto.b), readPrice(dto.a));
    quote.oi = read(dto.o) || 0;
    quote.volume = read(dto.v) || 0;
    quote.prevClose = read(dto.p);
    quote.fwd = read(dto.f);
    quote.iv = readVolatility(dto.iv);
    quote.delta = read(dto.de);
    quote.gamma = read(dto.ga);
    quote.theta = read(dto.th);
    quote.vega = read(dto.ve);
    quote.contract_code = toTextOrNull(dto.cc) ?? '';
    return quote;
  }

  get bid(): number {
    return this.#bid;
  }

  set bid(bid: number) {
    this.setPrices(bid, this.#ask);
  }

  get ask(): number {
    return this.#ask;
  }

  set ask(ask: number) {
    this.setPrices(this.#bid, ask);
  }

  setPrices(bid: number, ask: number): void {
    this.#bid = bid;
    this.#ask = ask;
    this.#mark = midFromBidAsk(bid, ask);
  }

  /** The middle of bid and ask, or the price that was set since they last changed. */
  get mark(): number {
    return this.#mark;
  }

  set mark(mark: number) {
    this.#mark = Number.isFinite(mark) ? mark : midFromBidAsk(this.#bid, this.#ask);
  }
}
