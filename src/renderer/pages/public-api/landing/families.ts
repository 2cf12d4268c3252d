/** The kinds of data that the API has, as the landing page presents them. */
export interface DataFamily {
  /**
   * Differs in each entry of REST_API_FAMILIES, unlike the tint, which two of them share.
   */
  readonly key: string;
  readonly title: string;
  readonly description: string;
  /** Path of its main endpoint; none while it is still being made. */
  readonly docsPath?: string;
  /**
   * Full path from the site's root, already joined with PICTURES.
   */
  readonly image: string;
  /**
   * Says what the picture shows, so it has to change when the picture does.
   */
  readonly imageAlt: string;
  /** Lies on the card's head. */
  readonly headerTint: string;
  /**
   * The type allows an empty list, though each family below has at least one entry.
   */
  readonly endpoints: readonly {
    /**
     * May repeat the family's own title, as in option-contract, so it can't tell a family from its
     * endpoint.
     */
    readonly title: string;
    readonly description: string;
    /**
     * Missing for the GEX endpoint, so a reader must cope with undefined. Parts in braces such as
     * {productUnd} are placeholders, which makes the path a template and not an address to call as
     * it stands.
     */
    readonly path?: string;
  }[];
}

/**
 * Starts with a slash, so pages at any depth find the same folder. It has no slash at the end
 * because the entries add their own.
 */
const PICTURES = '/shared-static/public-api';

/**
 * Where a family has a docsPath, the same path appears again on one of its endpoints, as
 * /quotes/history does. The two are written separately, so a renamed endpoint needs both changed.
 * The gex entry has neither, which is how it is marked as still being made.
 */
export const REST_API_FAMILIES: readonly DataFamily[] = [
  {
    key: 'volatility',
    title: '波动率',
    description: '三维隐波曲面、期限结构、ATM / Skew / RV 与 IV Rank。',
    docsPath: '/volatility/surface-map',
    image: `${PICTURES}/capability-volatility.png`,
    imageAlt: '隐波曲面与持仓量三维视图',
    headerTint: 'var(--sample-1)',
    endpoints: [
      {
        title: '波动率曲面',
        description: '全市场波动率曲面总览，可按品种过滤。',
        path: '/volatility/surface-map',
      },
      {
        title: '波动率指标',
        description: 'ATM、Skew、已实现波动等技术与衍生指标。',
        path: '/volatility/indicators/{productUnd}/{exp}',
      },
      {
        title: '日终摘要',
        description: 'ATM / IV Rank / skew / RV。',
        path: '/volatility/summary/{productUnd}/{exp}',
      },
    ],
  },
  {
    key: 'quotes',
    title: '行情与历史数据',
    description: 'K 线、OHLCV、隐波叠加与单合约盘口轨迹。',
    docsPath: '/quotes/history',
    image: `${PICTURES}/capability-quotes.png`,
    imageAlt: '期货 K 线与隐含波动率走势',
    headerTint: 'var(--sample-3)',
    endpoints: [
      { title: '历史行情', description: '历史 OHLCV K 线，用于回测与复盘。', path: '/quotes/history' },
      { title: '最新 K 线', description: '批量最新 K 线快照。', path: '/quotes/last-bars' },
    ],
  },
  {
    key: 'option-contract',
    title: '期权链与合约',
    description: 'T 型报价、Greeks、隐波与买卖盘口。',
    docsPath: '/market/option-chains/{productUnd}',
    image: `${PICTURES}/capability-option-chain.png`,
    imageAlt: '期权 T 型报价表',
    headerTint: 'var(--sample-2)',
    endpoints: [
      {
        title: '期权链与合约',
        description: 'T 型报价、Greeks 与隐含波动率。',
        path: '/market/option-chains/{productUnd}',
      },
    ],
  },
  {
    key: 'option-flow',
    title: '期权异动与资金流',
    description: '实时异动、主买主卖方向与成交额监控。',
    docsPath: '/flow/alerts',
    image: `${PICTURES}/capability-flow.png`,
    imageAlt: '期权异动监控列表',
    headerTint: 'var(--sample-4)',
    endpoints: [
      { title: '资金流异动', description: '实时资金流异动告警与当日摘要。', path: '/flow/alerts' },
      { title: '期权大单排名', description: '按成交额观察主买主卖方向。', path: '/flow/ranking' },
    ],
  },
  {
    key: 'gex',
    title: 'GEX数据',
    description: '窗口净 GEX、阻力 / 敏感位与分档热力矩阵。',
    image: `${PICTURES}/capability-gex.png`,
    imageAlt: '中证1000 / 沪深300 / 上证50 GEX 数据面板',
    headerTint: 'var(--sample-3)',
    endpoints: [{ title: 'GEX 伽马暴露', description: '窗口净 GEX、阻力 / 敏感位与分档热力。' }],
  },
];
