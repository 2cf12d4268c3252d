/** A picture below the folder of the app's static ones, and what is said to it. */
type Scene = readonly [picture: string, text: string];

/**
 * A film is plain data: the page renderer turns it into HTML, and the film folder collects its
 * pictures when the module loads. A picture is served by its file name without the folder, so two
 * different pictures with the same file name, even in different films, would collide and the later
 * one would be sent for both. Using the same picture again is fine, and then only the text changes
 * between scenes.
 */
export interface Film {
  /**
   * Shown as the title of the document, not in the page's body. It is escaped when the page is
   * written, so it is given here as plain text.
   */
  title: string;
  /**
   * Played in this order, and at least one is needed: the page's script shows the first at once
   * and reads its text. The length of a text also sets how long its scene stays, 2.5 seconds plus
   * 0.11 for each character, so 50 characters take 8 seconds. The ending of the picture's name
   * becomes its image type, as "webp" gives "image/webp".
   */
  scenes: readonly Scene[];
}

/** By the id that the terminal's table of contents gives to each. */
export const FILMS: Readonly<Record<string, Film>> = {
  'tutorial-1': {
    title: '01-今日热点模块',
    scenes: [
      [
        'films/hot-cards.webp',
        '行情表格上方的卡片汇总今天的热点。“价波概览”显示全市场隐波和偏度所处的位置，以及上涨和下跌的品种各有多少。',
      ],
      [
        'films/hot-cards.webp',
        '“隐波最大上升”和“波动率溢价最高”自动轮播，也可以用箭头翻页；点击圆环暂停。点击品种名称进入它的行情页面。',
      ],
      [
        'films/market-table.webp',
        '窗口较宽时还有“期权排名”，列出成交额最大的期权。点击右上角的箭头打开完整排名。',
      ],
    ],
  },
  'tutorial-2': {
    title: '02-市场总览页面',
    scenes: [
      [
        'films/market-table.webp',
        '市场总览把每个品种的主力合约放在一行：价格、平值隐波、实波、溢价、偏度和百分位。点击列名排序，点击星标加入自选。',
      ],
      [
        'films/market-table.webp',
        '顶部按板块、交易所或自选缩小范围；“筛选”按数值过滤，“列配置”选择要看的列。',
      ],
      [
        'films/market-quadrants.webp',
        '切换到“四象限”：左右是价格跌涨，上下是隐波升降。离中心越远，今天的变化越大。',
      ],
    ],
  },
  'tutorial-3': {
    title: '03-行情轻量版',
    scenes: [
      [
        'teaching/lightChartOverview.png',
        '行情轻量版在一个页面里看一个到期月：上方是品种和月份，中间是关键指标，下方是图表。',
      ],
      [
        'teaching/indicatorsPanel.png',
        '隐波、实波和偏度旁边是它们在过去一年中的百分位，用来判断期权现在是贵还是便宜。',
      ],
      [
        'teaching/candlestickChart.png',
        '“日K”显示每个交易日的 K线和隐波。打开“预期波动”，图上会画出到期前的大致范围。',
      ],
      [
        'films/chain-table.webp',
        '“T型报价”是同一个月份的全部期权：点击买价卖出，点击卖价买入，确认以后才会下单。',
      ],
    ],
  },
  'tutorial-4': {
    title: '04-行情高级版',
    scenes: [
      [
        'teaching/tradingviewChart.png',
        '行情高级版用来仔细研究一个合约。顶部选择合约、周期和图表类型，紫色曲线是平值隐波。',
      ],
      [
        'teaching/tradingviewChart.png',
        '左侧是画线工具；右上方的菜单保存指标、画线和布局，下次可以直接打开。',
      ],
    ],
  },
  'tutorial-5': {
    title: '05-波动率曲面',
    scenes: [
      [
        'teaching/volatilityCurve.png',
        '每个到期月有一条波动率曲线。紫色是今天，灰色虚线是昨天，黄线是标的价格所在的位置。',
      ],
      [
        'teaching/openInterestTooltip.png',
        '柱子是持仓量，红色为看涨，绿色为看跌。鼠标停在上面可以看到今天的增减。',
      ],
      [
        'teaching/historicalVolatilitySurface.png',
        '“叠加历史隐波”把前几天的曲线放在一起，今天的高低一眼就能看出。',
      ],
      ['teaching/volatilitySurface3d.png', '切换到 3D，全部到期月组成一张曲面。按住鼠标拖动可以旋转。'],
    ],
  },
  'tutorial-6': {
    title: '06-期权异动',
    scenes: [
      [
        'films/option-flow.webp',
        '期权异动实时列出不寻常的成交：成交量突然放大、价格快速变化，或者短时间内连续成交。',
      ],
      ['films/option-flow.webp', '“买卖方向”说明由哪一方主动成交，标签据此判断这笔交易看涨还是看跌。'],
      ['films/option-flow-filter.webp', '在“高级筛选”中选择异动类型，并提高阈值，只留下较大的成交。'],
    ],
  },
  'tutorial-7': {
    title: '07-隐波涨速',
    scenes: [
      [
        'films/market-table.webp',
        '市场总览中的“隐波涨速”说明隐波此刻变化得多快：正数为上升，负数为下降。点击列名，把变化最快的品种排到最前。',
      ],
      ['teaching/cloudmap-diff.png', '波动率云图用边框表示涨速：蓝框上升，红框下降，边框越粗变化越快。'],
    ],
  },
  'tutorial-8': {
    title: '08-策略优选器',
    scenes: [
      [
        'films/optimizer.webp',
        '先选择品种和月份，再说出您的判断：看涨、看跌、不涨不跌，或者大涨大跌。也可以直接填写目标价格。',
      ],
      ['films/optimizer-view.webp', '滑块在“最大收益”和“最大胜率”之间取舍，下面的策略随之更新。'],
      [
        'films/optimizer-view.webp',
        '每张卡片列出最大亏损、预期盈亏和胜率。点击“交易”打开委托，核对以后再提交。',
      ],
    ],
  },
  'tutorial-9': {
    title: '09-盯盘神器-波动率云图',
    scenes: [
      [
        'films/cloud.webp',
        '波动率云图把全部品种放在一屏：每列是一个到期月，每行是一档 Delta。红色表示隐波比昨天高，绿色表示比昨天低。',
      ],
      [
        'teaching/cloudmap-today.png',
        '右下角的第一个按钮切换到今天的隐波：偏红高于平均水平，偏绿低于平均水平。',
      ],
      ['teaching/cloudmap-surface-detail.png', '点击热力图，查看这个品种的期限结构和各月曲线。'],
      ['films/cloud-map.webp', '按住鼠标拖动页面，或者在缩略图中点击品种，直接跳到它的位置。'],
    ],
  },
  'tutorial-10': {
    title: '10-T型报价曲线模式',
    scenes: [
      ['films/chain-table.webp', 'T型报价有两种显示方式。“表格”逐行列出每个行权价的报价。'],
      [
        'films/chain-curve.webp',
        '“曲线”把同样的报价换算成隐波：朝下的三角是卖价，朝上的三角是买价，红色为看涨，绿色为看跌。',
      ],
      [
        'films/chain-curve.webp',
        '离曲线较远的三角，报价相对偏贵或偏便宜。点击三角选中合约，和在表格中点击买价、卖价一样。',
      ],
    ],
  },
};
