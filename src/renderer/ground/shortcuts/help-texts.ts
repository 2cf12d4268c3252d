/**
 * What the terms in headers and on labels mean, by key; for `ActionTip`, which leaves out the tip of a key that
 * is not here.
 */
export const TooltipContents: Readonly<Record<string, string | undefined>> = {
  front_month: '主力合约\n该品种成交和持仓最集中的到期月。',
  underlying_ctn: '标的涨幅\n标的期货最新价相对前收盘价的涨跌幅。',
  option_ctn: '期权涨幅\n期权最新价相对前收盘价的涨跌幅。',
  chart_preview: '走势预览\n标的价格与平值隐波的近期走势。',

  atmv_current: '平值隐波\n由平值期权价格反推的年化波动率，反映市场对未来波动的预期。',
  current_atmv_percentile: '隐波百分位\n当前平值隐波在过去一年中的位置：0 为最低，100 为最高。',
  atmv_percentile: '隐波百分位\n当前平值隐波在过去一年中的位置：0 为最低，100 为最高。',
  valphaT: '隐波涨速\n平值隐波在最近 5 分钟内的变化。',
  rv22: '实波\n标的最近 22 个交易日实际波动的年化值。',
  carry: '波动率溢价\n平值隐波减去实波。大于 0 时，期权定价高于标的近期的实际波动。',
  skew_current: '偏度\n虚值看跌期权与虚值看涨期权的隐波之差。越高，下跌保护越贵。',
  current_skew_percentile: '偏度百分位\n当前偏度在过去一年中的位置：0 为最低，100 为最高。',
  skew_percentile: '偏度百分位\n当前偏度在过去一年中的位置：0 为最低，100 为最高。',
  market_ivp_mean: '隐波百分位\n全市场各品种隐波百分位的平均值。',
  market_skew_mean: '偏度百分位\n全市场各品种偏度百分位的平均值。',
  expected_move_line: '预期波动\n由平值隐波推算的到期前价格范围，标的约有 68% 的概率落在其中。',

  future_ts: '期货期限结构\n同一品种各到期月的期货价格。',
  atmv_ts: '隐波期限结构\n同一品种各到期月的平值隐波。',
  skew_ts: '偏度期限结构\n同一品种各到期月的偏度。',

  otmPct: '实虚值\n行权价偏离标的价格的幅度：正数为虚值，负数为实值。',
  oiChangePct: '增仓率\n持仓量相对昨日持仓的变化幅度。',
  oiChangeVal: '增仓额\n持仓量的变化折合的金额。',
  bidAskRatio: '买卖比\n按买价成交与按卖价成交的占比。按卖价成交多，说明买方更主动。',

  strategy_delta: '$Delta\n标的价格变动 1% 时，持仓价值的变化金额。',
  strategy_gamma: '$Gamma\n标的价格变动 1% 时，$Delta 的变化金额。',
  strategy_vega: '$Vega\n隐波变动 1 个百分点时，持仓价值的变化金额。',
  strategy_theta: '$Theta\n每过一天，持仓时间价值的变化金额。',
  strategy_netCreditDebit: '净收支\n建立策略时收到或付出的权利金净额。',
  strategy_maxProfit: '最大盈利\n持有到期时可能获得的最大盈利。',
  strategy_maxLoss: '最大亏损\n持有到期时可能承受的最大亏损。',
  strategy_breakeven: '到期平衡\n到期时不盈不亏的标的价格。',
  strategy_chanceOfProfit: '盈利概率\n按当前隐波估算的到期盈利概率。',

  is_expired_over_30_days: '未计算盈亏\n该交易已过期超过30天，为节省系统资源，不再保存和计算其盈亏数据。\n',
};
