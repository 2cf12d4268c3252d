import { getServiceSettings } from '@/bridge';
import { type DocField, type MqttSourceDoc, PUBLIC_STREAM_PATH } from '@/http/public-api/public-api-contract';

/** The stream lies beside the REST interface. */
export const MQTT_BROKER_URL =
  getServiceSettings().publicApiOrigin.replace(/^http/, 'ws') + PUBLIC_STREAM_PATH;

/** Only a service on this machine is reached without TLS. */
export const isLocalBroker = (brokerUrl: string): boolean => brokerUrl.startsWith('ws:');
/**
 * The wording says that the service is on this machine and needs no TLS, so it is true only of an
 * address for which isLocalBroker gives true, that is, one that begins with "ws:" and not "wss:".
 */
export const LOCAL_BROKER_NOTE =
  'WebSocket 连接地址。此为本机服务，无须 TLS；连接其他地址的服务时须使用 TLS 安全连接。';

/**
 * The values are shown as they stand: '<api_key>' is a placeholder for the reader's own key, and
 * the clientId is described, not generated. `as const` keeps the rows read-only and their texts as
 * literal types.
 */
export const MQTT_BROKER_ROWS = [
  {
    field: 'api_key',
    value: '<api_key>',
    note: '你的 API Key，作为 MQTT 连接的密码（password）传入；用户名（username）任意填写，不能留空。',
  },
  { field: 'clientId', value: '32 位 UUID', note: '唯一客户端标识，避免与其他连接重复。' },
] as const;

/**
 * Tells the reader that the key travels as the password and never in the address, and that a
 * renewed key ends connections made with the old one. This is wording only; nothing here enforces
 * it, so it has to change together with the broker's behaviour.
 */
export const MQTT_AUTH_COPY =
  'API Key 放在 MQTT CONNECT 的 password 字段，username 任意填写；不要把 Key 写进地址。缺失、错误或已被刷新的 Key 会被拒绝连接；刷新 Key 后，用旧 Key 建立的连接随即断开。除本机服务使用 ws:// 外，连接均须使用 TLS。';
/**
 * The order it describes is the one used by the filterTemplate entries below:
 * "zent/stream/fitterport/pro" followed by "/sym/OPT_SHFE_CU" and "/exp/202609".
 */
export const MQTT_TOPIC_TEMPLATE_COPY =
  '{source} 为数据源名。部分数据源须在其后以 /字段/值 的形式写明过滤参数，完整 topic 见各数据源页面。';
/**
 * Fits sources with filterFields. The order matters to the reader, since each field name is
 * followed directly by its value in the topic; optiongreeks, for one, takes prodUnd first and then
 * expiry_month.
 */
export const MQTT_FILTER_INTRO = '过滤参数以 /字段/值 的形式依次接在 topic 之后；下列参数均须填写。';
/**
 * The counterpart for sources without filterFields, such as optionflow or ctamap, whose plain
 * topic is already the one to subscribe to.
 */
export const MQTT_FILTER_NONE = '该数据源没有过滤参数，直接订阅 topic 即可收到全部数据。';
/**
 * The "d" named here is the member that messageOf fills; the field lists below describe what is
 * inside it, not the surrounding "t" and "s".
 */
export const MQTT_FIELDS_INTRO = '以下为消息中 d 的字段；没有数据的数值为 null。';
/**
 * Holds source names, not titles. createDocsTree looks each source up here by its exact name to
 * mark its row as new, and one marked row marks the whole MQTT section, so a misspelt name simply
 * shows no badge.
 */
export const MQTT_NEW_SOURCES: ReadonlySet<string> = new Set(['surfacemap', 'futurets']);

/**
 * Gives the topic with sample filters where there is one, or else the plain topic: dataview yields
 * ".../pro/instr/FUT_SHFE_CU:202609", ctamap yields "zent/stream/ctamap/pro". Only a null or
 * undefined template falls back.
 */
export const topicOf = ({ filterTemplate, topic }: MqttSourceDoc): string => filterTemplate ?? topic;

/**
 * Keeps the tables below to one line per field. All four arguments are strings, so the compiler
 * does not notice two that are swapped; the example is text even where the type is 'number', as in
 * '78520'.
 */
const field = (name: string, type: string, description: string, example: string): DocField => ({
  name,
  type,
  description,
  example,
});

/**
 * Wraps a payload as the stream's messages are documented: "t" is 'live', "s" the source and "d"
 * the payload. `d` may be an object or an array, as for surfacemap and futurets, whose messages
 * carry a list. The indent of 2 makes the text ready to be shown over several lines.
 */
const messageOf = (source: string, d: object): string => JSON.stringify({ t: 'live', s: source, d }, null, 2);

/** What is documented when the service itself says nothing of its stream. */
export const MQTT_SOURCE_DOCS: readonly MqttSourceDoc[] = [
  {
    source: 'dataview',
    title: '期货实时行情',
    description: '单个期货合约的最新价、买卖价、成交量与持仓量，约每秒一次。',
    topic: 'zent/stream/dataview/pro',
    filterTemplate: 'zent/stream/dataview/pro/instr/FUT_SHFE_CU:202609',
    filterFields: [field('instr', 'string', '期货合约：FUT_交易所_品种:年月', 'FUT_SHFE_CU:202609')],
    fields: [
      field('instr', 'string', '期货合约', 'FUT_SHFE_CU:202609'),
      field('value', 'number', '最新价', '78520'),
      field('pre_close', 'number', '昨收盘价', '78300'),
      field('bid', 'number', '买一价；0 表示无买盘', '78510'),
      field('ask', 'number', '卖一价；0 表示无卖盘', '78530'),
      field('volume', 'number', '当日成交量（手）', '35210'),
      field('oi', 'number', '持仓量（手）', '182400'),
      field('tm', 'number', '行情时间，Unix 秒', '1773801300'),
    ],
    example: messageOf('dataview', {
      instr: 'FUT_SHFE_CU:202609',
      value: 78520,
      pre_close: 78300,
      bid: 78510,
      ask: 78530,
      open: 78350,
      high: 78640,
      low: 78200,
      close: 78520,
      volume: 35210,
      oi: 182400,
      tm: 1773801300,
    }),
  },
  {
    source: 'fitterport',
    title: '月份波动率指标',
    description: '单个期权月份的 ATM 隐含波动率、偏度及其分位，每隔数秒一次。',
    topic: 'zent/stream/fitterport/pro',
    filterTemplate: 'zent/stream/fitterport/pro/sym/OPT_SHFE_CU/exp/202609',
    filterFields: [
      field('sym', 'string', '期权品种：OPT_交易所_品种', 'OPT_SHFE_CU'),
      field('exp', 'string', '到期月份 YYYYMM', '202609'),
    ],
    fields: [
      field('atmv', 'number', 'ATM 隐含波动率（%）', '18.42'),
      field('atmv_percentile', 'number', 'ATM 隐含波动率分位（0–100）', '61'),
      field('skew', 'number', '偏度', '1.25'),
      field('rv22', 'number', '22 日已实现波动率（%）', '16.8'),
      field('tm', 'number', '计算时间，Unix 秒', '1773801300'),
    ],
    example: messageOf('fitterport', {
      sym: 'OPT_SHFE_CU',
      exp: '202609',
      atmv: 18.42,
      atmv_percentile: 61,
      skew: 1.25,
      rv22: 16.8,
      tm: 1773801300,
    }),
  },
  {
    source: 'optiongreeks',
    title: '期权 Greeks',
    description: '单个期权月份全部合约的报价与 Greeks，每隔数秒一次。',
    topic: 'zent/stream/optiongreeks/pro',
    filterTemplate: 'zent/stream/optiongreeks/pro/prodUnd/CU/expiry_month/2609',
    filterFields: [
      field('prodUnd', 'string', '标的品种', 'CU'),
      field('expiry_month', 'string', '到期月份 YYMM', '2609'),
    ],
    fields: [
      field('prodUnd', 'string', '标的品种', 'CU'),
      field('expiry_month', 'string', '到期月份', '2609'),
      field('last_update', 'string', '更新时间（北京时间）', '2026-03-18 10:35:00'),
      field('optiongreeks', 'object', '按合约（如 C:78000）给出的报价与 Greeks', '{"C:78000": {…}}'),
    ],
    example: messageOf('optiongreeks', {
      prodUnd: 'CU',
      expiry_month: '2609',
      last_update: '2026-03-18 10:35:00',
      optiongreeks: { 'C:78000': { delta: 0.54 } },
    }),
  },
  {
    source: 'optionflow',
    title: '期权异动成交',
    description: '全市场期权的异动成交，发生时推送；d 为一条记录或记录列表。',
    topic: 'zent/stream/optionflow/pro',
    fields: [
      field('instr', 'string', '期权合约', 'OPT_DCE_M:202609:C:3000'),
      field('exch_time', 'string', '成交时间', '03-18 10:35:00'),
      field('side', 'string', '成交方向：ask、bid 或 mid', 'ask'),
      field('price', 'number', '成交价', '86.5'),
      field('window_volume', 'number', '窗口内成交量（手）', '420'),
      field('window_premium', 'number', '窗口内权利金（元）', '363300'),
    ],
    example: messageOf('optionflow', {
      instr: 'OPT_DCE_M:202609:C:3000',
      exch_time: '03-18 10:35:00',
      side: 'ask',
      price: 86.5,
      window_volume: 420,
      window_premium: 363300,
    }),
  },
  {
    source: 'ctamap',
    title: '全市场波动率概览',
    description: '各品种主力月份的价格与波动率变化；只包含发生变化的字段。',
    topic: 'zent/stream/ctamap/pro',
    fields: [
      field('prodUnd', 'string', '标的品种', 'CU'),
      field('exp', 'string', '到期月份', '202609'),
      field('price', 'number', '标的价格', '78520'),
      field('ctn', 'number', '标的涨跌幅（小数）', '0.0028'),
      field('atmv_current', 'number', 'ATM 隐含波动率', '18.42'),
      field('skew_current', 'number', '偏度', '1.25'),
    ],
    example: messageOf('ctamap', {
      prodUnd: 'CU',
      exp: '202609',
      price: 78520,
      ctn: 0.0028,
      atmv_current: 18.42,
      skew_current: 1.25,
    }),
  },
  {
    source: 'surfacemap',
    title: '波动率曲面总览',
    description: '交易中各品种按期限与 Delta 排列的波动率，每 5 秒推送一次；d 为记录列表。',
    topic: 'zent/stream/surfacemap/pro',
    fields: [
      field('product', 'string', '期权品种代码', 'CU_O'),
      field('exp', 'string', '主力月份 YYYYMM', '202609'),
      field('exps', 'object', '各期限的偏度与按 Delta 排列的波动率', '{"202609": {…}}'),
    ],
    example: messageOf('surfacemap', [{ product: 'CU_O', exp: '202609', exps: {} }]),
  },
  {
    source: 'futurets',
    title: '期货期限结构',
    description: '交易中各品种所有月份的价格与持仓，每 5 秒推送一次；d 为记录列表。',
    topic: 'zent/stream/futurets/pro',
    fields: [
      field('product', 'string', '标的品种代码', 'CU'),
      field('exps', 'object', '各月份的价格与持仓，以 YYYYMM 为键', '{"202609": {…}}'),
    ],
    example: messageOf('futurets', [{ product: 'CU', exps: {} }]),
  },
];
