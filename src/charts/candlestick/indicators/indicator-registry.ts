/*
 * Turns indicator templates into classes and keeps them by name, so that a chart can create an
 * indicator knowing only what it is called. A template goes through `IndicatorImp.extend`, which
 * gives a class whose constructor needs no arguments, and lookups hand out that class. Importing
 * this module registers none of the built-in templates: `registerBuiltInIndicators` has to run
 * before their names are looked up.
 */
import type { Indicator, IndicatorTemplate } from '../contract';
import { indicatorClasses } from '../registries';
import { IndicatorImp } from './indicator';
import {
  awesomeOscillator,
  bias,
  commodityChannelIndex,
  differentOfMovingAverage,
  momentum,
  movingAverageConvergenceDivergence,
  rateOfChange,
  relativeStrengthIndex,
  stoch,
  williamsR,
} from './oscillators';
import {
  averagePrice,
  bollingerBands,
  bullAndBearIndex,
  exponentialMovingAverage,
  movingAverage,
  simpleMovingAverage,
} from './price-averages';
import { brar, currentRatio, directionalMovementIndex, psychologicalLine } from './sentiment';
import { stopAndReverse } from './stop-and-reverse';
import { tripleExponentiallySmoothedAverage } from './triple-average';
import { easeOfMovementValue, onBalanceVolume, priceAndVolumeTrend, volume, volumeRatio } from './volumes';

/** From then on every chart can create indicators of that name. */
export function registerIndicator(template: IndicatorTemplate): void {
  // The class is stored, not an instance, so each indicator made from it has its own settings and
  // results.
  indicatorClasses.set(template.name, IndicatorImp.extend(template));
}

/**
 * Gives `undefined` for a name that is not registered; callers have to check before they use
 * `new`.
 */
export function getIndicatorClass(name: string): (new () => Indicator) | undefined {
  return indicatorClasses.get(name);
}

const BUILT_IN = [
  averagePrice,
  awesomeOscillator,
  bias,
  bollingerBands,
  brar,
  bullAndBearIndex,
  commodityChannelIndex,
  currentRatio,
  differentOfMovingAverage,
  directionalMovementIndex,
  easeOfMovementValue,
  exponentialMovingAverage,
  momentum,
  movingAverage,
  movingAverageConvergenceDivergence,
  onBalanceVolume,
  priceAndVolumeTrend,
  psychologicalLine,
  rateOfChange,
  relativeStrengthIndex,
  simpleMovingAverage,
  stoch,
  stopAndReverse,
  tripleExponentiallySmoothedAverage,
  volume,
  volumeRatio,
  williamsR,
];

/** Every chart has these. */
export function registerBuiltInIndicators(): void {
  for (const template of BUILT_IN) registerIndicator(template);
}
