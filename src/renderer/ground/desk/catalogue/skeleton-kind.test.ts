/*
 * Checks which placeholder shape a widget type and its config lead to, first on chosen cases, then
 * over the whole catalogue.
 */
import { expect, it } from 'vitest';
import { getWidgetSkeletonKind } from './skeleton-kind';
import { WIDGETS } from './widget-catalogue';

// A chart ignores viewMode, which counts for switchable types alone. 'constructor' is inherited by
// every plain object, so it shows that only own keys are found.
it.each([
  ['positionRisk', { viewMode: 'table' }, 'table'],
  ['positionRisk', {}, 'block'],
  ['volatilityOptionChain', { viewMode: 'table' }, 'table'],
  ['volatilityOptionChain', { viewMode: 'chart' }, 'block'],
  ['chart', { viewMode: 'table' }, 'chart'],
  ['constructor', {}, undefined],
])('draws the place of %s with %o as %s', (type, config, kind) => {
  expect(getWidgetSkeletonKind(type, config)).toBe(kind);
});

it('has a shape for every widget that users can have', () => {
  // Keeps the widgets themselves, so a failure names those without a shape.
  const shapeless = WIDGETS.filter((widget) => !widget.forDevelopment && !getWidgetSkeletonKind(widget.type));
  expect(shapeless).toEqual([]);
});
