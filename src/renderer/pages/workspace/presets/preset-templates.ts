/*
 * Holds the ready-made workspaces as a table of compact tuples and turns them into full templates
 * when the module loads. preset passes the tuples through widgetsOf, which builds ids and layouts,
 * and appends groups that are already complete. Column orders and chart settings used by several
 * presets are shared constants. The places are written by hand on a grid of 24 by 24, so moving or
 * resizing one widget means adjusting its neighbours.
 */
import type {
  WidgetConfig,
  WidgetGroup,
  WidgetLayout,
  WorkspaceItem,
  WorkspaceWidget,
} from '../../../ground/desk/tabs/workspace-tab';

export interface PresetWorkspaceTemplate {
  /**
   * Also the prefix of the ids of the single widgets, so it has to differ from preset to preset.
   */
  readonly id: string;
  /** Also what a tab made from it is called. */
  readonly name: string;
  readonly subtitle: string;
  /**
   * Single widgets come first, then groups; both take up room on the grid.
   */
  readonly widgets: readonly WorkspaceItem[];
}

/** Column, row, width and height on the grid, then the least width and height. */
type Place = readonly [x: number, y: number, w: number, h: number, minW: number, minH: number];
/**
 * The slug has to be unique within its preset, since it becomes the last part of the widget's id.
 * Without a config the widget gets an empty one.
 */
type Widget = readonly [slug: string, type: string, place: Place, config?: WidgetConfig];

/**
 * Several presets hold this very object, not a copy, so it must not be changed in place;
 * EIGHT_CHARTS spreads it into new ones.
 */
const CHART: WidgetConfig = {
  window: '1D',
  freq: '5m',
  chartMode: 'candlestick',
  showAtmv: true,
  indicators: ['OI'],
};

/** From the outer edge to the strike: what one trades at stands beside it. */
const CHAIN_COLUMNS: WidgetConfig = {
  columnOrder: ['position', 'volume', 'oi', 'iv', 'delta', 'ctn', 'last', 'bid', 'ask'],
};

/** What one decides by when an order is to be changed or cancelled comes first. */
const ORDER_COLUMNS: WidgetConfig = {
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
const TRADE_COLUMNS: WidgetConfig = {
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
 * For charts that differ just in bar size and time span; with the link on, as the watchlist beside
 * them has it.
 */
const linkedChart = (freq: string, window: string): WidgetConfig => ({
  freq,
  window,
  instrumentLinkEnabled: true,
});

const layoutOf = ([x, y, w, h, minW, minH]: Place): WidgetLayout => ({ x, y, w, h, minW, minH });

/**
 * Gives the slug "chart" in "preset-futures-trading" the id "preset-futures-trading-chart". The
 * config is passed on as it is, without copying.
 */
const widgetsOf = (presetId: string, widgets: readonly Widget[]): WorkspaceWidget[] =>
  widgets.map(([slug, type, place, config = {}]) => ({
    id: `${presetId}-${slug}`,
    type,
    layout: layoutOf(place),
    config,
  }));

/**
 * Groups skip widgetsOf, so they must bring their own ids and layout.
 */
const preset = (
  id: string,
  name: string,
  subtitle: string,
  widgets: readonly Widget[],
  groups: readonly WidgetGroup[] = [],
): PresetWorkspaceTemplate => ({ id, name, subtitle, widgets: [...widgetsOf(id, widgets), ...groups] });

/**
 * Its ids are written out in full, with the prefix that widgetsOf would have given them, and
 * activeWidgetId has to name one of the members. The members have no layout of their own: the
 * group's place counts for both. It starts at row 13, right under the chart, and its 11 rows reach
 * the bottom at 24.
 */
const ORDERS_AND_TRADES: WidgetGroup = {
  id: 'preset-volatility-trading-orders-trades-group',
  kind: 'group',
  layout: layoutOf([0, 13, 6, 11, 5, 4]),
  activeWidgetId: 'preset-volatility-trading-orders',
  members: [
    { id: 'preset-volatility-trading-orders', type: 'orders', config: ORDER_COLUMNS },
    { id: 'preset-volatility-trading-trades', type: 'trades', config: TRADE_COLUMNS },
  ],
};

/**
 * Two rows of four charts. Each is 6 columns wide and 12 rows high, so four fill the width of 24
 * and two the height.
 */
const EIGHT_CHARTS = Array.from({ length: 8 }, (_, index): Widget => {
  // Index 5 gives column (5 % 4) * 6 = 6 and row floor(5 / 4) * 12 = 12: the second chart of the
  // lower row.
  const place: Place = [(index % 4) * 6, Math.floor(index / 4) * 12, 6, 12, 6, 8];
  // Takes the indicators out by destructuring, which leaves CHART itself untouched for the other
  // presets.
  const { indicators: _none, ...config } = CHART;
  // Numbered from 1, so the ids end in chart-1 to chart-8. The link is off, unlike in linkedChart.
  return [`chart-${index + 1}`, 'chart', place, { ...config, instrumentLinkEnabled: false }];
});

/** Ready-made desks; each fills the grid exactly. */
export const PRESET_WORKSPACE_TEMPLATES: readonly PresetWorkspaceTemplate[] = [
  preset('preset-trading-execution', '交易执行', '交易梯、图表、持仓和账户信息一屏处理。', [
    ['ladder-order', 'ladderOrder', [0, 0, 5, 24, 4, 10]],
    ['chart', 'chart', [5, 0, 9, 24, 6, 8], CHART],
    ['positions', 'positions', [14, 0, 5, 12, 5, 4]],
    ['account-summary', 'accountSummary', [19, 0, 5, 12, 3, 4]],
    ['orders', 'orders', [14, 12, 5, 12, 5, 4], ORDER_COLUMNS],
    ['trades', 'trades', [19, 12, 5, 12, 5, 4], TRADE_COLUMNS],
  ]),
  preset('preset-futures-trading', '期货交易', '图表、自选列表与闪电下单一屏协同。', [
    ['chart', 'chart', [5, 0, 14, 16, 6, 8], CHART],
    ['ladder-order', 'ladderOrder', [19, 0, 5, 16, 4, 10]],
    ['account-summary', 'accountSummary', [0, 0, 5, 12, 3, 4]],
    ['watchlist', 'watchlist', [0, 12, 5, 12, 4, 8]],
    ['positions', 'positions', [5, 16, 9, 8, 5, 4]],
    ['orders', 'orders', [14, 16, 10, 8, 5, 4], ORDER_COLUMNS],
  ]),
  preset('preset-option-trading', '期权交易', '快速捕捉机会，高效构建交易。', [
    ['account-summary', 'accountSummary', [0, 0, 5, 12, 3, 4]],
    ['chart', 'chart', [5, 0, 12, 12, 6, 8], CHART],
    // Wide enough for contract, side, price, lots and state, also in a small window.
    ['orders', 'orders', [17, 0, 7, 12, 5, 4], ORDER_COLUMNS],
    ['watchlist', 'watchlist', [0, 12, 5, 12, 3, 8]],
    [
      'option-chain',
      'optionChain',
      [5, 12, 12, 12, 6, 8],
      { ...CHAIN_COLUMNS, expiration: '202612', sortDirection: 'asc' },
    ],
    ['positions', 'positions', [17, 12, 7, 12, 5, 4]],
  ]),
  preset(
    'preset-volatility-trading',
    '波动率交易',
    '波动率交易策略的分析与执行。',
    [
      ['chart', 'chart', [0, 0, 6, 13, 6, 8], CHART],
      ['volatility-option-chain', 'volatilityOptionChain', [6, 0, 13, 16, 6, 6], CHAIN_COLUMNS],
      ['volatility-grid', 'volatility2dGrid', [19, 0, 5, 16, 4, 4]],
      ['position-risk', 'positionRisk', [6, 16, 11, 8, 6, 5]],
      ['strike-position', 'strikePosition', [17, 16, 7, 8, 4, 5]],
    ],
    [ORDERS_AND_TRADES],
  ),
  preset('preset-watchlist-monitor', '自选监控', '自选行情与多周期图表一屏监控。', [
    ['watchlist', 'watchlist', [0, 0, 4, 24, 4, 8], { instrumentLinkEnabled: true }],
    ['chart-1', 'chart', [4, 0, 10, 12, 6, 8], linkedChart('1D', 'YTD')],
    ['chart-2', 'chart', [14, 0, 10, 12, 6, 8], linkedChart('1D', '3M')],
    ['chart-3', 'chart', [4, 12, 10, 12, 6, 8], linkedChart('1h', '1M')],
    ['chart-4', 'chart', [14, 12, 10, 12, 6, 8], linkedChart('15m', '1W')],
  ]),
  preset('preset-market-tracker', '多图同屏', '通过 8 个图表追踪市场或行业走势。', EIGHT_CHARTS),
];
