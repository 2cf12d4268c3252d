/*
 * Builds the workspace tabs of the demo user from constant tables. A table row names a widget's
 * type, its place on the grid and perhaps a config; `standalone` and `group` turn rows into
 * records with fresh ids, and `demoDesk` wraps them into three tabs. The places in a tab fill the
 * 24 by 24 grid without overlap, so moving or resizing one widget means adjusting its neighbours.
 */
import { randomUUID } from 'node:crypto';
import type { LayoutRecord } from '@/http/workspace/workspace-contract';

/** Columns and rows on a grid of 24 by 24, then the least width and height. */
type Place = readonly [x: number, y: number, w: number, h: number, minW: number, minH: number];
/**
 * A row without a config gets an empty object in `standalone`.
 */
type Widget = readonly [type: string, place: Place, config?: Readonly<Record<string, unknown>>];

/**
 * Used by the charts of all three tabs. The records refer to this same object and not to copies,
 * so changing it through one of them would change the others.
 */
const CHART = {
  window: '1D',
  freq: '5m',
  chartMode: 'candlestick',
  showAtmv: true,
  indicators: ['OI'],
};

/** From the outer edge to the strike. */
const CHAIN = {
  columnOrder: ['position', 'volume', 'oi', 'iv', 'delta', 'ctn', 'last', 'bid', 'ask'],
  sortDirection: 'asc',
};

/** Contract, side, price, lots and state come first. */
const ORDERS = {
  columnOrder: [
    'instrument',
    'direction',
    'price',
    'volume',
    'status',
    'offset',
    'volumeTraded',
    'avgPrice',
    'time',
    'statusMsg',
    'hedge',
    'exchange',
    'orderSysId',
  ],
  execColumnOrder: [
    'execOrderSysId',
    'instrumentId',
    'actionType',
    'volume',
    'execResult',
    'offset',
    'insertTime',
    'statusMsg',
    'reservePositionFlag',
    'posiDirection',
    'closeFlag',
    'hedgeFlag',
    'exchangeId',
    'insertDate',
    'cancelTime',
  ],
};

/** Next to the number: what was traded, at which price and how much. */
const TRADES = {
  columnOrder: [
    'tradeId',
    'instrument',
    'direction',
    'price',
    'volume',
    'rawOffset',
    'closeProfitByTrade',
    'commission',
    'tradeTime',
    'orderPrice',
    'closeProfit',
    'hedge',
    'orderTime',
    'orderSysId',
    'exchange',
  ],
};

/**
 * Two bands of 12 rows with the same columns: widths 5, 12 and 7 make 24.
 */
const OPTIONS: readonly Widget[] = [
  ['accountSummary', [0, 0, 5, 12, 3, 4]],
  ['chart', [5, 0, 12, 12, 6, 8], CHART],
  ['orders', [17, 0, 7, 12, 5, 4], ORDERS],
  ['watchlist', [0, 12, 5, 12, 3, 8]],
  ['optionChain', [5, 12, 12, 12, 6, 8], CHAIN],
  ['positions', [17, 12, 7, 12, 5, 4]],
];

/**
 * The left column splits at row 12, the rest at row 16. Below that, widths 5, 9 and 10 make 24.
 */
const FUTURES: readonly Widget[] = [
  ['chart', [5, 0, 14, 16, 6, 8], CHART],
  [
    'ladderOrder',
    [19, 0, 5, 16, 4, 10],
    { volume: 1, priceMode: 'opponent', offset: 'OPEN', hedgeFlag: 'SPECULATION', timeInForce: 'GFD' },
  ],
  ['accountSummary', [0, 0, 5, 12, 3, 4]],
  ['watchlist', [0, 12, 5, 12, 4, 8]],
  ['positions', [5, 16, 9, 8, 5, 4]],
  ['orders', [14, 16, 10, 8, 5, 4], ORDERS],
];

/**
 * Leaves columns 0 to 5 free from row 13 down; `demoDesk` puts the group of orders and trades
 * there, 13 + 11 rows making 24.
 */
const VOLATILITY: readonly Widget[] = [
  ['chart', [0, 0, 6, 13, 6, 8], CHART],
  ['volatilityOptionChain', [6, 0, 13, 16, 6, 6], { ...CHAIN, viewMode: 'chart' }],
  ['volatility2dGrid', [19, 0, 5, 16, 4, 4]],
  [
    'positionRisk',
    [6, 16, 11, 8, 6, 5],
    { instrumentLinkEnabled: false, expandedUnderlyingIds: [], viewMode: 'table' },
  ],
  ['strikePosition', [17, 16, 7, 8, 4, 5]],
];

const createId = () => `w_${randomUUID()}`;

const placed = ([x, y, w, h, minW, minH]: Place) => ({ layout: { x, y, w, h, minW, minH } });

const standalone = ([type, place, config = {}]: Widget) => ({
  id: createId(),
  type,
  ...placed(place),
  config,
});

/** Several widgets in one frame; the first is shown. */
function group(place: Place, types: readonly string[]) {
  // Whatever isn't 'orders' gets the columns of the trades, so a further type needs a case of its
  // own here.
  const members = types.map((type) => ({
    id: createId(),
    type,
    config: type === 'orders' ? ORDERS : TRADES,
  }));
  // The place belongs to the frame; members carry none. The active id must be that of a member,
  // which is why the members are built first.
  return { id: createId(), kind: 'group', ...placed(place), activeWidgetId: members[0]?.id, members };
}

/** The tabs that the demo user finds. */
export function demoDesk(): LayoutRecord[] {
  const tabs: [name: string, widgets: unknown[]][] = [
    ['期权交易', OPTIONS.map(standalone)],
    ['期货交易', FUTURES.map(standalone)],
    ['波动率交易', [...VOLATILITY.map(standalone), group([0, 13, 6, 11, 5, 4], ['orders', 'trades'])]],
  ];
  // The index serves as `sort`: 0, 1 and 2 from left to right. Ids are drawn anew on each call, so
  // two calls never give the same tabs.
  return tabs.map(([name, widgets], sort) => ({
    id: randomUUID(),
    name,
    icon: 'LAYOUT',
    version: '1.0.0',
    sort,
    widgets,
    activeHotkeysWidgetId: '',
  }));
}
