import atmIvVsVix from './texts/atm-iv-vs-vix.md?raw';
import callPutSameIv from './texts/call-put-same-iv.md?raw';
import cloudmap from './texts/cloudmap.md?raw';
import expectedMove from './texts/expected-move.md?raw';
import expiryIvUpdatePolicy from './texts/expiry-iv-update-policy.md?raw';
import futuresVsIndex from './texts/futures-vs-index.md?raw';
import impliedVolatility from './texts/implied-volatility.md?raw';
import optionMainMonth from './texts/option-main-month.md?raw';
import strategy from './texts/strategy.md?raw';
import volatility from './texts/volatility.md?raw';

const UPCOMING = '这个页面还在开发中，它的说明会随页面一起提供。';

/** The documents of the teaching pages and of the pages' help drawers, by key; Markdown. */
export const teachingDocs = {
  strategy,
  volatility,
  cloudmap,
  advancedChart: UPCOMING,
  lightChart: UPCOMING,
  impliedVolatility,
  callPutSameIv,
  futuresVsIndex,
  expiryIvUpdatePolicy,
  expectedMove,
  atmIvVsVix,
  optionMainMonth,
} as const;
