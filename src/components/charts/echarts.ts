/*
 * Registers chart types, components, features and the canvas renderer with the modular core of
 * ECharts, once for all charts.
 */
import {
  BarChart,
  BoxplotChart,
  CandlestickChart,
  CustomChart,
  EffectScatterChart,
  HeatmapChart,
  LineChart,
  PieChart,
  RadarChart,
  ScatterChart,
} from 'echarts/charts';
import {
  AriaComponent,
  AxisPointerComponent,
  DatasetComponent,
  DataZoomComponent,
  GraphicComponent,
  GridComponent,
  LegendComponent,
  MarkAreaComponent,
  MarkLineComponent,
  MarkPointComponent,
  RadarComponent,
  TitleComponent,
  TooltipComponent,
  VisualMapComponent,
} from 'echarts/components';
import { use } from 'echarts/core';
import { LabelLayout, UniversalTransition } from 'echarts/features';
import { CanvasRenderer } from 'echarts/renderers';

/**
 * Shared by the whole module, so hosts and pictures can each call `prepareCharts` before `init`,
 * and only the first call registers anything.
 */
let isReady = false;

/** Registers the parts of the chart library that the terminal draws with. */
export function prepareCharts(): void {
  if (isReady) return;
  isReady = true;
  // The core knows only what is registered: a new series type or component must be imported and
  // also listed here. Without a renderer no chart could be drawn at all.
  use([
    BarChart,
    BoxplotChart,
    CandlestickChart,
    CustomChart,
    EffectScatterChart,
    HeatmapChart,
    LineChart,
    PieChart,
    RadarChart,
    ScatterChart,
    AriaComponent,
    AxisPointerComponent,
    DatasetComponent,
    DataZoomComponent,
    GraphicComponent,
    GridComponent,
    LegendComponent,
    MarkAreaComponent,
    MarkLineComponent,
    MarkPointComponent,
    RadarComponent,
    TitleComponent,
    TooltipComponent,
    VisualMapComponent,
    LabelLayout,
    UniversalTransition,
    CanvasRenderer,
  ]);
}
