import advancedChart from './texts/advanced-chart.md?raw';
import atmIvVsVix from './texts/atm-iv-vs-vix.md?raw';
import callPutSameIv from './texts/call-put-same-iv.md?raw';
import cloudmap from './texts/cloudmap.md?raw';
import expectedMove from './texts/expected-move.md?raw';
import expiryIvUpdatePolicy from './texts/expiry-iv-update-policy.md?raw';
import futuresVsIndex from './texts/futures-vs-index.md?raw';
import impliedVolatility from './texts/implied-volatility.md?raw';
import lightChart from './texts/light-chart.md?raw';
import optionMainMonth from './texts/option-main-month.md?raw';
import strategy from './texts/strategy.md?raw';
import volatility from './texts/volatility.md?raw';

/** The documents of the teaching pages and of the pages' help drawers, by key; Markdown. */
export const teachingDocs = {
  strategy,
  volatility,
  cloudmap,
  advancedChart,
  lightChart,
  impliedVolatility,
  callPutSameIv,
  futuresVsIndex,
  expiryIvUpdatePolicy,
  expectedMove,
  atmIvVsVix,
  optionMainMonth,
} as const;
