import type { Instrument } from '../records/catalog';
import type { Order } from '../records/order';
import type { Position } from '../records/position';
import type { Trade } from '../records/trade';

/** Complete records for tests, which say only what matters to them. */

export function sampleInstrument(fields: Partial<Instrument> = {}): Instrument {
  return {
    instrumentId: 'rb2610',
    instrumentName: '螺纹钢2610',
    exchangeId: 'SHFE',
    productId: 'rb',
    productClass: '1',
    optionsType: '',
    volumeMultiple: 10,
    priceTick: 1,
    expireDate: '20261015',
    underlyingInstrumentId: '',
    strikePrice: 0,
    isTrading: true,
    ...fields,
  };
}

export function samplePosition(fields: Partial<Position> = {}): Position {
  return {
    instrumentId: 'rb2610',
    exchangeId: 'SHFE',
    posDirection: 'LONG',
    hedgeFlag: 'SPECULATION',
    position: 7,
    todayPosition: 3,
    ydPosition: 4,
    longFrozen: 0,
    shortFrozen: 0,
    useMargin: 0,
    positionProfit: 0,
    positionCost: 0,
    openCost: 0,
    openVolume: 0,
    ...fields,
  };
}

export function sampleOrder(fields: Partial<Order> = {}): Order {
  return {
    orderId: '101',
    orderSysId: '101',
    orderSysIdRaw: '         101',
    clientOrderId: 'client-1',
    orderRef: '7',
    frontId: 1,
    sessionId: 1000,
    instrumentId: 'rb2610',
    exchangeId: 'SHFE',
    direction: 'LONG',
    offset: 'OPEN',
    priceType: 'LIMIT',
    price: 3500,
    volume: 5,
    volumeTraded: 0,
    hedgeFlag: 'SPECULATION',
    status: 'SUBMITTED',
    statusMsg: '',
    orderTime: '09:30:00',
    orderDate: '20260105',
    updateTime: '',
    ...fields,
  };
}

export function sampleTrade(fields: Partial<Trade> = {}): Trade {
  return {
    tradeKey: 'SHFE|rb2610|101|1',
    tradeId: '1',
    orderSysId: '101',
    instrumentId: 'rb2610',
    exchangeId: 'SHFE',
    direction: 'LONG',
    offset: 'OPEN',
    rawOffset: 'OPEN',
    inferredOffset: '',
    closeTodayVolume: 0,
    closeYesterdayVolume: 0,
    price: 3500,
    volume: 1,
    tradeTime: '09:30:01',
    tradeDate: '20260105',
    commission: 0,
    closeProfit: 0,
    closeProfitByTrade: 0,
    eventSource: 'realtime',
    hedgeFlag: 'SPECULATION',
    ...fields,
  };
}
