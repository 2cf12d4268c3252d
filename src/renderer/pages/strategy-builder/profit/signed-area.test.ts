// @vitest-environment happy-dom
import { color } from 'echarts/core';
import { expect, it } from 'vitest';
import { resolveCssVarsInOptions } from '@/components/charts/chart-options';
import { signedAreaStyles } from './signed-area';

it.each([
  ['above and below its base', [5, -5], [0.4, 0.05, 0.05, 0.4]],
  ['flat', [0, 0], [0.2]],
])('fills the ground of a line in colours that a chart can animate: %s', (_, values, shares) => {
  const page = document.documentElement;
  for (const side of ['up', 'down'])
    page.style.setProperty(`--zent-chart-${side}-color`, 'oklch(0.7 0.2 20)');
  const { color: fill } = resolveCssVarsInOptions(signedAreaStyles(values, 0, true), page).areaStyle;
  const colors = typeof fill === 'string' ? [fill] : fill.colorStops.map((stop) => stop.color);
  expect(colors.map((text) => color.parse(text)?.[3]?.toFixed(2))).toEqual(
    shares.map((share) => share.toFixed(2)),
  );
});
