/*
 * Answers requests about option quotes that contradict each other, and hands out the fixed texts
 * that explain the checks, the flags and the limits of the figures. A request takes a fresh view
 * from `look`, gathers the deviations of two trading days per product and turns them into episodes
 * with `episodeOf`. The feed lists many episodes in short form, while the routes for legs,
 * economics and timeline look a single one up again by its id. No state is kept here between
 * requests, so an id is found only as long as the same deviation is still among those gathered.
 */
import {
  DEVIATION_PATHS,
  type DevlensDetector,
  type DevlensFeed,
  type DevlensFlagDefinition,
  type DevlensNotice,
} from '@/http/deviations/deviations-contract';
import type { Deviation } from '../../market/events/deviations';
import { ServiceFailure } from '../failure';
import { type Look, type MarketView, previousClosing } from '../market-view';
import { type BusinessRoute, research } from './business-api';
import { type Episode, episodeOf } from './deviation-episodes';

const LARGEST_FEED = 200;

const AMERICAN = '按欧式期权处理，没有计入提前行权的价值。';

const DETECTORS: readonly DevlensDetector[] = [
  {
    id: 'single_leg_intrinsic',
    name_zh: '单合约内在价值检查',
    boundary_zh: '期权的卖价不应低于立即行权所得。',
    boundary_formula: '看涨：卖一价 ≥ 标的价 − 行权价；看跌：卖一价 ≥ 行权价 − 标的价',
    known_limitations: [AMERICAN, '股指期权按现货指数结算，这里参考对应期货的价格。'],
  },
  {
    id: 'vertical_spread',
    name_zh: '垂直价差定价检查',
    boundary_zh: '更有利的行权价不应比相邻的行权价更便宜。',
    boundary_formula: '看涨：低行权价卖一价 ≥ 高行权价买一价；看跌相反',
    known_limitations: [AMERICAN],
  },
  {
    id: 'butterfly_convexity',
    name_zh: '蝶式组合定价检查',
    boundary_zh: '中间行权价的两份期权不应比两侧各一份更贵。',
    boundary_formula: '两侧卖一价之和 ≥ 2 × 中间买一价',
    known_limitations: [AMERICAN],
  },
];

const FLAGS: readonly DevlensFlagDefinition[] = [
  {
    code: 'low_liq',
    meaning_zh: '成交条件较弱。',
    trigger_zh: '任一腿持仓少于 100 手，或买卖价差超过中间价的 20%。',
  },
  { code: 'suspect_basis', meaning_zh: '受期现价差影响。', trigger_zh: '股指期权。' },
  { code: 'ask_driven', meaning_zh: '受买卖价差影响。', trigger_zh: '按中间价计算没有偏差。' },
  { code: 'fee_provisional', meaning_zh: '费率待核。', trigger_zh: '所有品种按每手 2.5 元计。' },
];

const NOTICE: DevlensNotice = {
  caliber: '金额为每组扣除已计手续费后的偏差，按可成交的买一、卖一价计算。',
  not_advice: true,
  no_order_routing: '扫描结果不会生成委托。',
  american_exercise: AMERICAN,
  data_source: '本地模拟市场的期权报价。',
};

/** The contradictions of the running trading day and the one before, the latest first. */
function deviationsOf(view: MarketView): Deviation[] {
  const { market, at } = view;
  return market.products
    .filter(({ isOverseas, option }) => !isOverseas && option)
    .flatMap((product) => {
      // The previous closing is asked for per product, since sessions differ between products. The
      // series are taken once, as of the present, so both days are checked for the same months.
      const days = [at, previousClosing(view, product)].map((time) => market.tradingDayAt(time, product));
      // Not each pair of series and day has a deviation, and one may begin later than the view's
      // time; the filter below drops both kinds. The sort goes by the end, not the start: one from
      // 10:00 to 11:00 comes before one from 10:30 to 10:45.
      return market.series(product, at).flatMap((series) => days.map((day) => market.deviation(series, day)));
    })
    .filter((deviation) => deviation !== null && deviation.from <= at)
    .map((deviation) => deviation as Deviation)
    .sort((a, b) => b.to - a.to);
}

/** Quotes that contradict each other. */
export function deviationRoutes(look: Look): BusinessRoute[] {
  // An id from before the two gathered days and a deviation for which `episodeOf` yields nothing
  // end in the same 404, so callers get a whole episode or a failure.
  const find = (id = ''): Episode => {
    const view = look();
    const deviation = deviationsOf(view).find((candidate) => candidate.id === id);
    const episode = deviation && episodeOf(view, deviation);
    if (!episode) throw new ServiceFailure(404, '没有该事件');
    return episode;
  };
  return [
    research(DEVIATION_PATHS.meta, () => ({ notice: NOTICE })),
    research(DEVIATION_PATHS.detectors, () => ({ data: DETECTORS })),
    research(DEVIATION_PATHS.flags, () => ({ data: FLAGS })),
    research(DEVIATION_PATHS.symbols, () => {
      const { products } = look().market;
      return { data: products.map(({ optionCode, name }) => ({ sym: optionCode, name })) };
    }),
    research(DEVIATION_PATHS.episodes, ({ query }): DevlensFeed => {
      const view = look();
      const { market, at } = view;
      // Some futures without options trade for longer.
      const moments = market.products
        .filter(({ isOverseas, option }) => !isOverseas && option)
        .map((product) => market.momentAt(at, product));
      // A limit that is absent, zero or not a number becomes 200, and 500 is cut to 200.
      const limit = Math.min(LARGEST_FEED, Number(query.get('limit')) || LARGEST_FEED);
      const expanded = (query.get('expand') ?? '').split(',');
      // The cut comes before the conversion, so no more than `limit` episodes are worked out.
      // Deviations without an episode drop out afterwards, which can leave the feed shorter than
      // the limit.
      const episodes = deviationsOf(view)
        .slice(0, limit)
        .flatMap((deviation) => episodeOf(view, deviation) ?? []);
      // One open product is enough for `live`. `timeline` is a function and is taken out of each
      // row; legs and economics are added only when `expand` names them, as in `legs,economics`.
      return {
        as_of: {
          state: moments.some(({ isOpen }) => isOpen) ? 'live' : 'closed',
          last_tick_ms: Math.max(...moments.map(({ time }) => time)),
        },
        data: episodes.map(({ timeline: _, legs, economics, ...episode }) => ({
          ...episode,
          ...(expanded.includes('legs') && { legs }),
          ...(expanded.includes('economics') && { economics }),
        })),
      };
    }),
    research(DEVIATION_PATHS.legs, ({ params }) => ({ data: find(params.id).legs })),
    research(DEVIATION_PATHS.economics, ({ params }) => ({ data: find(params.id).economics })),
    research(DEVIATION_PATHS.timeline, ({ params }) => ({ data: find(params.id).timeline() })),
  ];
}
