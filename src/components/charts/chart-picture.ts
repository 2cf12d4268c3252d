import { type EChartsCoreOption, init } from 'echarts/core';
import { getChartTheme, resolveCssVarsInOptions } from './chart-options';
import { prepareCharts } from './echarts';

interface Picture {
  readonly width: number;
  readonly height: number;
}

/** The chart once more, in the light theme's colours on a clear ground; the one on the screen stays as it is. */
export function drawChartPicture(options: EChartsCoreOption, { width, height }: Picture): string | undefined {
  const element = document.createElement('div');
  element.className = 'light';
  element.style.cssText = `position:fixed;left:-9999px;width:${width}px;height:${height}px`;
  document.body.append(element);
  prepareCharts();
  const chart = init(element, getChartTheme(element), { width, height });
  try {
    chart.setOption({ ...resolveCssVarsInOptions(options, element), animation: false });
    return chart.getDataURL({ type: 'png', pixelRatio: 2, backgroundColor: 'transparent' });
  } catch (error) {
    console.error('Error drawing the picture of a chart:', error);
    return undefined;
  } finally {
    chart.dispose();
    element.remove();
  }
}
