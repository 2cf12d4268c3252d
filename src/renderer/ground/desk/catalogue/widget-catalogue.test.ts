/*
 * Guards the catalogue gathered from the widget files: its types and their order, their sizes, and
 * the lookup by type.
 */
import { expect, test } from 'vitest';
import { findWidgetFacts, WIDGETS } from './widget-catalogue';

test('every type that stored tabs may hold is known, under its own place and with a size it can have', () => {
  // Written out by hand, so that a renamed, missing or moved type fails here.
  expect(WIDGETS.filter((widget) => !widget.forDevelopment).map(({ type }) => type)).toEqual([
    'chart',
    'advancedChart',
    'positions',
    'combinationPositions',
    'positionRisk',
    'orders',
    'trades',
    'accountSummary',
    'ladderOrder',
    'optionChain',
    'infoRate',
    'volatilityOptionChain',
    'volatility2dGrid',
    'watchlist',
    'volatility3d',
    'strikePosition',
    'futurePositionRank',
  ]);
  // A set drops duplicates, so two widgets with the same order would make it smaller than the
  // list.
  expect(new Set(WIDGETS.map(({ order }) => order)).size).toBe(WIDGETS.length);
  for (const { defaultSize, minSize } of WIDGETS) {
    expect(defaultSize.w).toBeGreaterThanOrEqual(minSize.w);
    expect(defaultSize.h).toBeGreaterThanOrEqual(minSize.h);
  }
});

test('a type is found by its own key alone', () => {
  expect(findWidgetFacts('ladderOrder')?.minSize).toEqual({ w: 4, h: 10 });
  // A lookup in a plain object would return the inherited constructor function here.
  expect(findWidgetFacts('constructor')).toBeUndefined();
});
