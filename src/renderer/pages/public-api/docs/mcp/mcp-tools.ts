interface McpToolGroup {
  readonly title: string;
  readonly tools: readonly { readonly name: string; readonly description: string }[];
}

/** What the MCP server can be asked; clients fetch the list from the server itself. */
export const MCP_TOOL_GROUPS: readonly McpToolGroup[] = [
  {
    title: '状态与目录',
    tools: [
      { name: 'get_service_status', description: '依赖健康与工具数量' },
      { name: 'get_catalog_products', description: '可交易标的目录' },
      { name: 'get_catalog_expiries', description: '到期月列表' },
      { name: 'get_catalog_contracts', description: '合约列表' },
      { name: 'get_catalog_resolve', description: 'instrument / ticker 解析' },
    ],
  },
  {
    title: '合约与行情',
    tools: [
      { name: 'search_symbols', description: '搜索期货 / 期权合约' },
      { name: 'get_symbol_info', description: '查看合约基本信息' },
      { name: 'get_latest_bar', description: '单个期货最新行情（IF:202611 / IF2611）' },
      { name: 'get_last_bars', description: '批量查询最新行情' },
      { name: 'get_quote_history', description: '历史 K 线（最多 31 天）' },
    ],
  },
  {
    title: '期权链与持仓',
    tools: [
      { name: 'get_option_chains', description: '完整期权链（可 date 回看）' },
      { name: 'get_greeks', description: '期权 Greeks / 隐含波动率' },
      { name: 'get_option_chain_history_snapshot', description: '历史期权链时刻快照' },
      { name: 'get_option_chain_history_surface_page', description: '历史期权链曲面分页' },
      { name: 'get_open_interest_by_expiry', description: '各到期月持仓量' },
      { name: 'get_open_interest_by_strike', description: '按行权价的持仓分布' },
      { name: 'get_oi_change', description: '全市场期权持仓变化榜' },
      { name: 'get_options_sentiment', description: '期权情绪总览' },
      { name: 'get_max_pain', description: '最大痛点' },
      { name: 'get_expected_move', description: '指定到期日的预期波动' },
      { name: 'get_option_quote_history', description: '单合约历史盘口' },
      { name: 'get_option_position_products', description: '期权持仓可查品种（含 stale）' },
      { name: 'get_option_position_details', description: '期权持仓明细' },
    ],
  },
  {
    title: '波动率',
    tools: [
      { name: 'get_volatility_term_structure', description: '波动率期限结构（如 IO、AU_O）' },
      { name: 'get_volatility_summary', description: '日终摘要：ATM / IV Rank / skew 等' },
      { name: 'get_volatility_history', description: '历史波动率序列' },
      { name: 'get_atmv_series', description: 'ATM 隐含波动率序列' },
      { name: 'get_underlying_series', description: '标的序列（含 ATM IV）' },
      { name: 'get_iv_rank', description: 'IV Rank 序列' },
      { name: 'get_realized_volatility', description: '已实现波动率' },
      { name: 'get_risk_reversal', description: '风险逆转（put IV − call IV）' },
      { name: 'get_volatility_surface_history', description: '历史波动率曲面' },
    ],
  },
  {
    title: '期货与资金流',
    tools: [
      { name: 'get_futures_term_structure', description: '期货期限结构' },
      { name: 'get_warehouse_daily', description: '期货库存日报' },
      { name: 'get_warehouse_products', description: '仓单可查品种' },
      { name: 'get_warehouse_history', description: '单品种仓单历史' },
      { name: 'get_warehouse_history_all', description: '全品种仓单历史（分页）' },
      { name: 'get_futures_position_products', description: '期货持仓品种' },
      { name: 'get_futures_position_details', description: '期货持仓明细' },
      { name: 'get_flow_alerts', description: '当前异常资金流提醒' },
      { name: 'get_flow_summary', description: '今日异动摘要' },
      { name: 'get_flow_trades', description: '历史异动成交流水' },
    ],
  },
];
