interface GuideSection {
  readonly id: string;
  readonly title: string;
  readonly paragraphs?: readonly string[];
  readonly steps?: readonly string[];
  readonly terms?: readonly GuideTerm[];
  readonly formula?: string;
  readonly example?: string;
}

export type GuideTerm = readonly [term: string, explanation: string];

/** Explains the page in its help; the table's heads pick their tips from it. */
export const deviationGuide: {
  readonly title: string;
  readonly subtitle: string;
  readonly sections: readonly GuideSection[];
} = {
  title: '定价偏离功能说明',
  subtitle: '期权报价在什么时候违反了定价关系，以及这些事件能说明什么。',
  sections: [
    {
      id: 'reading',
      title: '怎样使用',
      steps: [
        '先看右上角的服务状态：只有“扫描正常”时，事件才代表当前盘口。',
        '在表中比较扣费后的偏差，并留意状态和标记。',
        '点击一行或雷达上的点，查看各腿的买卖方向、报价和到期损益。',
        '到期权链核对每一腿的实际盘口和数量。',
      ],
    },
    {
      id: 'structures',
      title: '检查哪些关系',
      paragraphs: ['买入按卖一价、卖出按买一价计算。这样算出的价格仍然越过理论边界时，就记录为一个事件。'],
      terms: [
        ['单合约内在价值检查', '期权的卖价低于立即行权所得。'],
        ['垂直价差定价检查', '行权价更有利的期权，反而比另一个行权价的同类期权便宜。'],
        ['蝶式组合定价检查', '中间行权价的两份期权，比两侧各一份加起来还贵。'],
      ],
    },
    {
      id: 'economics',
      title: '金额与费用',
      paragraphs: ['金额按一组计算：一组包含事件的全部各腿，每腿按各自的数量。'],
      formula: '扣费后偏差 = 越过边界的价差 × 合约乘数 × 数量 − 已计手续费',
      terms: [
        ['未覆盖已计手续费', '偏差小于已计手续费，按这些报价成交没有剩余。'],
        ['扣已计手续费后偏差', '每组扣除手续费后剩下的金额，单位为元；它不是已经实现的利润。'],
        ['本事件历史最高值', '事件存续期间的最大偏差，可在详情的时间线上看到；表中只显示末次观察的数值。'],
        ['费用边界', '只计交易手续费，没有计入行权费、保证金占用和滑点。'],
      ],
    },
    {
      id: 'time',
      title: '状态与时间',
      terms: [
        ['服务状态与事件状态', '服务状态说明扫描是否在进行；只有扫描正常时，才能确认一个事件是否仍然存在。'],
        ['已结束观察', '最近一轮扫描中没有再看到这个偏差。'],
        ['观察到的累计采样时长', '各次扫描中看到这个偏差的时间之和，中间消失的时间不计。'],
        ['首次至末次观察间隔', '从第一次到最后一次看到之间的全部时间，包含中间消失的时间。'],
        ['时间线口径', '时间线上的每一点是一次扫描的结果，点与点之间的报价没有记录。'],
        [
          '距最新行情与快照内报价时差',
          '同一次快照里，各腿报价的更新时间可能不同；时差越大，越需要核对盘口。',
        ],
      ],
      example:
        '10:00 至 10:02 看到一次，10:05 至 10:06 又看到一次：累计采样时长为 3 分钟，首末间隔为 6 分钟。',
    },
    {
      id: 'flags',
      title: '标记',
      paragraphs: ['标记说明一个事件为什么可能无法成交，或为什么边界本身不可靠。'],
      terms: [
        ['成交条件较弱 · low_liq', '买卖报价差较大，或持仓量很少，按显示的价格未必能成交。'],
        ['期现价差影响 · suspect_basis', '股指期权按现货指数结算，计算时参考的是期货价格。'],
        ['买卖价差影响 · ask_driven', '按中间价计算时没有偏差，越界只来自买卖报价差。'],
        ['费率待核 · fee_provisional', '手续费率尚未逐品种核实，扣费后的金额可能变化。'],
        ['未标记的含义', '没有触发对应的条件，不代表一定可以成交。'],
      ],
    },
    {
      id: 'legs',
      title: '各腿与到期损益',
      terms: [
        ['到期情景图', '持有这一组到期时，标的在不同价格上对应的损益，已扣除手续费。'],
        ['到期结构示意口径', '线为绿色时，图中任何价格都不亏；为黄色时，部分价格会亏损。图中不含提前行权。'],
      ],
    },
    {
      id: 'questions',
      title: '常见问题',
      terms: [
        [
          '休市或行情更新延迟时怎么看？',
          '页面保留末次观察到的事件，全部显示为灰色。它们只说明过去的报价，不能据此判断现在的盘口。',
        ],
        ['可以直接下单吗？', '本页不提供下单。请到期权链核对各腿的盘口后再决定。'],
      ],
    },
  ],
};

const sectionOf = (id: string) => deviationGuide.sections.find((section) => section.id === id);

export const guideParagraphs = (id: string) => sectionOf(id)?.paragraphs ?? [];
export const guideFormula = (id: string) => sectionOf(id)?.formula;
export const guideExample = (id: string) => sectionOf(id)?.example;

export const guideTerms = (id: string, names: readonly string[]): GuideTerm[] =>
  names.flatMap((name) => sectionOf(id)?.terms?.filter(([term]) => term === name) ?? []);
