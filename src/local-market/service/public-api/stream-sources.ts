/*
 * Describes the live sources for the documentation: their titles, the fields they carry and how
 * their topics are filtered. It sends nothing itself; the texts have to be kept in step with the
 * streams that do. Filter values are worked out from a market view with the same example product
 * and month as the REST parameters, so a printed topic names something that exists at that moment.
 */
import { DATA_SOURCES } from '@/http/live/live-contract';
import type { MarketView } from '../market-view';
import { optionSymbolId, underlyingSymbolId } from '../names';
import { exampleMonth, exampleProduct } from './parameters';

/**
 * The source name has to equal the one in the topic, because that is what ties a description to
 * its stream.
 */
export interface StreamSource {
  source: string;
  title: string;
  /**
   * Left out for sources that cover the whole market, which have nothing to choose. Where present,
   * the order of the entries matters, as they follow one another in the topic.
   */
  description: string;
  /** Behind the topic, a name and a value at a time. */
  filter?: (view: MarketView) => { name: string; value: string; description: string }[];
  /**
   * Maps a field's name to its explanation. The names must occur in the messages sent; for a
   * source that sends a list, they are those of a single record.
   */
  fields: Readonly<Record<string, string>>;
}

/** All that can be listened to, as it is documented. */
export const STREAM_SOURCES: readonly StreamSource[] = [
  {
    source: DATA_SOURCES.DATAVIEW,
    title: '期货与基金行情',
    description: '单个期货合约或基金的实时行情，有变化时约每秒推送一次。',
    // Joins the symbol of the underlying to the month of its main future, so the example moves on
    // when another month becomes the main one.
    filter: (view) => [
      {
        name: 'instr',
        value: `${underlyingSymbolId(exampleProduct(view))}:${view.market.mainUnderlying(exampleProduct(view), view.at).exp}`,
        description: '合约标识，期货为 FUT_交易所_品种:YYYYMM',
      },
    ],
    fields: {
      instr: '合约标识',
      value: '最新价',
      pre_close: '昨收价',
      bid: '买一价，0 表示无买盘',
      ask: '卖一价，0 表示无卖盘',
      open: '开盘价',
      high: '最高价',
      low: '最低价',
      close: '最新价',
      volume: '当日累计成交量，手',
      oi: '持仓量，手',
      tm: 'Unix 秒',
    },
  },
  {
    source: DATA_SOURCES.FITTERPORT,
    title: '单期限波动率指标',
    description: '单个期权月份的平值波动率、偏度与已实现波动率，每 3 秒推送一次。',
    // Two filters are needed here, because the option symbol names the product without a month.
    filter: (view) => [
      {
        name: 'sym',
        value: optionSymbolId(exampleProduct(view)),
        description: '期权品种标识，OPT_交易所_品种',
      },
      { name: 'exp', value: exampleMonth(view), description: '期限月份，YYYYMM' },
    ],
    fields: {
      sym: '期权品种标识',
      exp: '期限月份，YYYYMM',
      atmv: '平值隐含波动率，%',
      atmv_1d_pre: '昨日平值隐含波动率，%',
      atmv_percentile: '平值隐含波动率百分位',
      skew: '偏度，百分点',
      skew_percentile: '偏度百分位',
      rv22: '22 日已实现波动率，%',
      ready_fit: '1 表示拟合跟随市场',
      tm: 'Unix 秒',
    },
  },
  {
    source: DATA_SOURCES.OPTIONGREEKS,
    title: '期权链希腊值',
    description: '单个期权月份的全部报价、隐含波动率与希腊值，每 2 秒推送一次。',
    // This source writes its month with four digits, so the century is cut off: 202609 becomes
    // 2609. The indicators above take the full six, and mixing them up would give a topic for
    // another name.
    filter: (view) => [
      { name: 'prodUnd', value: exampleProduct(view).code, description: '标的品种代码' },
      { name: 'expiry_month', value: exampleMonth(view).slice(2), description: '期限月份，YYMM' },
    ],
    fields: {
      prodUnd: '标的品种代码',
      expiry_month: '期限月份，YYMM',
      last_update: '数据时刻，北京时间',
      optiongreeks:
        '以「方向:行权价」为键，例如 C:3000。mbid 买一价、mask 卖一价，0 表示没有；iv 隐含波动率，%，100 表示未知；theo 理论价；prev 昨收价；fwd 标的价；ctn 涨跌幅，小数',
    },
  },
  {
    source: DATA_SOURCES.OPTIONFLOW,
    title: '期权异动成交',
    description: '全市场期权异动，发生时推送；d 为记录列表。',
    fields: {
      exch_time: '成交时间',
      instr: '合约标识',
      contract_code: '交易所合约代码',
      rule_id: '触发规则',
      side: '主动方向：ask 买入，bid 卖出',
      price: '成交价',
      pct_change: '窗口内权利金变动，%',
      window_volume: '窗口成交量，手',
      window_premium: '窗口权利金，元',
      open_interest: '持仓量，手',
    },
  },
  {
    source: DATA_SOURCES.CTAMAP,
    title: '全市场概览',
    description: '交易中各品种主力月份的价格与波动率，每 3 秒推送一次；d 为记录列表。',
    fields: {
      product: '期权品种代码',
      prodUnd: '标的品种代码',
      exp: '主力月份，YYYYMM',
      price: '标的最新价',
      ctn: '较昨收涨跌幅，小数',
      atmv_current: '平值隐含波动率，%',
      atmv_1dchg: '平值隐含波动率日变化，百分点',
      skew_current: '偏度，百分点',
      rv22: '22 日已实现波动率，%',
    },
  },
  {
    source: 'surfacemap',
    title: '波动率曲面总览',
    description: '交易中各品种按期限与 Delta 排列的波动率，每 5 秒推送一次；d 为记录列表。',
    fields: {
      product: '期权品种代码',
      exp: '主力月份，YYYYMM',
      ctn: '较昨收涨跌幅，小数',
      frontfwd_mom: '近 5 分钟涨跌幅，%',
      exps: '各期限的偏度与按 Delta 排列的波动率',
    },
  },
  {
    source: 'futurets',
    title: '期货期限结构',
    description: '交易中各品种所有月份的价格与持仓，每 5 秒推送一次；d 为记录列表。',
    fields: { product: '标的品种代码', exps: '各月份的价格与持仓，以 YYYYMM 为键' },
  },
];
