/** Apart from the other components, so that only pages with charts load the chart library. */
export { type Chart, useEcharts } from './use-echarts';
