/*
 * Turns the gateway's catalogue answers into events and tells the query queue when an answer is
 * complete. Exchanges and products pass straight through, one message to one event. Broker terms
 * and instruments can come in several messages, so both are gathered in buffers that outlive a
 * single call: the terms are announced once, after the last row, the instruments after each batch
 * with the list as it has grown so far. Messages of one answer must therefore arrive in order, and
 * reset drops half an answer that could otherwise be joined to the next.
 */
import type { BrokerTradingParams, Exchange, Instrument } from '@/ctp-trading/records/catalog';
import type { GatewayData } from '@/gateway-protocol/message';
import {
  readIsLast,
  readItems,
  readNumberIfGiven,
  readPlainNumber,
  readText,
} from '@/gateway-protocol/read-values';
import { mapInstruments, mapProducts } from '../mapping/map-catalog';
import { type AdapterContext, findInstrumentQueryOwner } from './adapter-context';

/**
 * Compared with text that is trimmed and in upper case, so an entry in lower case would never
 * match.
 */
const HOME_CURRENCIES: readonly string[] = ['CNY', 'RMB', '人民币'];

export interface InstrumentBatchInfo {
  readonly source: 'cache' | 'query';
  readonly queryPhase: 'bootstrap' | 'background';
  /**
   * The total that the gateway announced, or the number gathered so far when that total is missing
   * or 0.
   */
  readonly count: number;
}

/** Exchanges, products, instruments and the terms of the broker. */
export class CatalogMessages {
  readonly #context: AdapterContext;
  /**
   * Asked anew for each instrument batch, because the generation can change during the life of
   * this object.
   */
  readonly #getSessionGeneration: () => number;
  readonly #onInstrumentBatch: (info: InstrumentBatchInfo) => void;
  #instrumentListBuffer: readonly Instrument[] = [];
  #brokerTradingParamsBuffer: readonly BrokerTradingParams[] = [];

  constructor(
    context: AdapterContext,
    getSessionGeneration: () => number,
    onInstrumentBatch: (info: InstrumentBatchInfo) => void,
  ) {
    this.#context = context;
    this.#getSessionGeneration = getSessionGeneration;
    this.#onInstrumentBatch = onInstrumentBatch;
  }

  handleExchanges(data: GatewayData): void {
    const { emitter, queries } = this.#context;
    const exchanges = readItems(data).map(
      (row): Exchange => ({
        exchangeId: readText(row.exchange_id),
        exchangeName: readText(row.exchange_name),
      }),
    );
    emitter.emit('exchangesQueried', { exchanges });
    queries.onQueryDone('query.exchange');
  }

  handleProducts(data: GatewayData): void {
    const { emitter, queries } = this.#context;
    emitter.emit('productsQueried', { products: mapProducts(data) });
    queries.onQueryDone('query.product');
  }

  /**
   * Rows before the last are skipped, so name and id come from the last one. The query is marked
   * done before the event goes out, the reverse of the other handlers here.
   */
  handleInvestor(data: GatewayData): void {
    if (!readIsLast(data)) return;
    const { emitter, queries } = this.#context;
    queries.onQueryDone('query.investor');
    emitter.emit('investorQueried', {
      investorName: readText(data.investor_name),
      investorId: readText(data.investor_id),
    });
  }

  handleBrokerTradingParams(data: GatewayData): void {
    const { emitter, queries, logger } = this.#context;
    const row: BrokerTradingParams = {
      brokerId: readText(data.broker_id),
      investorId: readText(data.investor_id),
      marginPriceType: readText(data.margin_price_type),
      optionRoyaltyPriceType: readText(data.option_royalty_price_type),
      algorithm: readText(data.algorithm),
      availIncludeCloseProfit: readText(data.avail_include_close_profit),
      currencyId: readText(data.currency_id),
      isLast: readIsLast(data),
    };
    logger.info('BrokerTradingParams received', row);
    const rows = [...this.#brokerTradingParamsBuffer, row];
    // Emptied before the choice is announced, so a listener that throws cannot leave old rows for
    // the next answer.
    this.#brokerTradingParamsBuffer = row.isLast ? [] : rows;
    if (!row.isLast) return;
    const params = chooseBrokerTradingParams(rows);
    logger.info('BrokerTradingParams selected', params);
    emitter.emit('brokerTradingParamsQueried', { params });
    queries.onQueryDone('query.broker_trading_params');
  }

  /**
   * Listeners get the whole list so far, not the batch alone. With 500 rows at offset 0, then 200
   * at offset 500 marked as last, they see 500 and then 700 instruments, with a batchCount of 500
   * and 200.
   */
  handleInstruments(data: GatewayData): void {
    const { emitter, logger } = this.#context;
    const activeGeneration = this.#getSessionGeneration();
    const sessionGeneration = readNumberIfGiven(data.session_generation);
    // A batch is dropped only when both generations are known and differ: 3 against an active 4
    // goes, and the buffer stays untouched.
    if (sessionGeneration !== undefined && activeGeneration > 0 && sessionGeneration !== activeGeneration) {
      return;
    }
    const source = data.source === 'cache' ? 'cache' : 'query';
    const queryPhase = data.query_phase === 'background' ? 'background' : 'bootstrap';
    const batch = mapInstruments(data);
    const offset = readNumberIfGiven(data.batch_offset);
    const totalCount = readNumberIfGiven(data.count);
    const isLast = readIsLast(data);
    const info = { offset, batchCount: batch.length, totalCount, isLast, source, queryPhase };
    logger.debug('Instrument list batch received', info);

    // An empty last batch without an offset is a complete answer with nothing in it, so it
    // replaces the buffer. Other batches without an offset are appended. Joining makes a new
    // array, so lists already handed out do not change.
    const startsAnew = offset === 0 || (offset === undefined && batch.length === 0 && isLast);
    this.#instrumentListBuffer = startsAnew ? batch : this.#instrumentListBuffer.concat(batch);
    const instruments = this.#instrumentListBuffer;
    this.#onInstrumentBatch({ source, queryPhase, count: readPlainNumber(totalCount) || instruments.length });
    emitter.emit('instrumentsQueried', {
      instruments,
      isLast,
      batchCount: batch.length,
      source,
      queryPhase,
      ...(totalCount !== undefined && { totalCount }),
      ...(sessionGeneration !== undefined && { sessionGeneration }),
    });
    if (!isLast) return;

    this.dropInstruments();
    // A cached list leaves before an owner is looked up, so a query still under way stays open.
    if (source === 'cache') return;
    const owner = findInstrumentQueryOwner(this.#context);
    if (owner) owner.onQueryDone('query.instrument');
    else if (queryPhase === 'background') {
      logger.warn('instrument.list received without active query.instrument owner');
    }
  }

  dropInstruments(): void {
    this.#instrumentListBuffer = [];
  }

  reset(): void {
    this.dropInstruments();
    this.#brokerTradingParamsBuffer = [];
  }
}

/** The terms for the home currency, else those that name none, else the first. */
function chooseBrokerTradingParams(rows: readonly BrokerTradingParams[]): BrokerTradingParams {
  // With rows in USD, in no currency and in ' cny ', the third wins; without it, the second; with
  // USD and HKD alone, the first. That last resort exists because the caller has just appended a
  // row.
  const currencyOf = (row: BrokerTradingParams) => row.currencyId.trim().toUpperCase();
  return (
    rows.find((row) => HOME_CURRENCIES.includes(currencyOf(row))) ??
    rows.find((row) => currencyOf(row) === '') ??
    rows[0]!
  );
}
