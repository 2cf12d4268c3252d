/*
 * Wires the parts of the chart's state together with callbacks and spreads what they offer into
 * one object. New bars run from the series to the sight, which announces the visible range, may
 * request more bars and refreshes the crosshair, and then to the indicators. Scrolling and zooming
 * write to the shared viewport and end in `viewChanged`. The parts refer to one another in a
 * circle, so several callbacks name constants declared further down and must not run before this
 * function has reached them.
 */
import { PaneIdConstants, UpdateLevel } from '../constants';
import type { Chart } from '../contract';
import { keepPlacesAhead } from '../drawings/points';
import { RELAYOUT_VIEW } from '../layout/relayout';
import type { ChartOptions } from '../options';
import { createActions } from './action';
import { createBarPlaces } from './bar-places';
import { createCrosshair } from './crosshair';
import { createDrawingPointer } from './drawing-pointer';
import { createDrawingProgress } from './drawing-progress';
import { createDrawings } from './drawings';
import { createIndicators } from './indicators';
import { OverlayList } from './overlay-list';
import { createScrollLimits } from './scroll-limits';
import { createScrolling } from './scrolling';
import { createSeries } from './series';
import { createSettings } from './settings';
import { createSight } from './sight';
import { Viewport } from './viewport';
import { createZooming } from './zooming';

/**
 * The state of one chart, put together from its parts: what a part keeps from the outside is taken out of it by
 * name here. It never draws: it asks its chart for a layout or a redraw.
 */
export function createStore(chart: Chart, options: ChartOptions) {
  const view = new Viewport();
  const overlays = new OverlayList();

  const relayout = (): void => chart.layout(RELAYOUT_VIEW);
  // The visible range is renewed first, so that the layout already works with it.
  const viewChanged = (): void => {
    adjustSight();
    relayout();
  };
  const redrawCandles = (): void => chart.updatePane(UpdateLevel.Main, PaneIdConstants.CANDLE);
  const redrawOverlays = (paneIds?: ReadonlySet<string>): void => {
    // No argument redraws the overlays of all panes, an empty set redraws nothing, and a set with
    // one pane redraws that pane and the time axis.
    if (!paneIds) chart.updatePane(UpdateLevel.Overlay);
    else if (paneIds.size > 0) {
      // The time axis marks the points of a selected drawing.
      for (const id of new Set([...paneIds, PaneIdConstants.X_AXIS]))
        chart.updatePane(UpdateLevel.Overlay, id);
    }
  };

  // The names taken out here and in the destructurings below stay private to the store; the rest
  // is spread into the result.
  const { clearActions, ...actions } = createActions();
  const { executeAction } = actions;
  const { stopExtendTexts, ...settings } = createSettings(options, { redrawCandles });
  const { getLayoutOptions, getZoomAnchor } = settings;

  const { loadMoreAround, releaseSeries, ...series } = createSeries({
    relayout,
    // Wrapped in an arrow function because `takePrecisions` is declared below: passing it directly
    // would read it before its initialisation and throw.
    symbolChanged: () => takePrecisions(),
    barsDropped: () => {
      dropSight();
      dropCrosshair();
    },
    barsLoaded: (type, count) => placeLoaded(type, count),
    // The drawing in progress is handled like the finished ones. The bar is added inside the
    // callback, which gives `keepPlacesAhead` the list both before and after it grows; `placeNext`
    // follows so that a view of the past stays put.
    barBegins: (add) => {
      const { progress } = overlays;
      const drawn = [...overlays.ofPane(), ...(progress ? [progress.overlay] : [])];
      keepPlacesAhead(drawn, { getDataList, ...places }, () => {
        add();
        placeNext();
      });
    },
    // Runs after the list has changed. `adjustSight` can already request further bars through
    // `sightChanged`, before the indicators are recalculated.
    barsChanged: () => {
      adjustSight();
      recalculate();
    },
  });
  const { getDataList, getPeriod, getSymbol } = series;
  // Must stand before the crosshair, which spreads `places` at once and not in a later callback.
  const places = createBarPlaces({ view, getDataList, getPeriod });
  const { dataIndexToCoordinate } = places;

  const { refreshCrosshair, dropCrosshair, ...crosshair } = createCrosshair({
    getDataList,
    ...places,
    redraw: redrawOverlays,
    moved: (place) => executeAction('onCrosshairChange', place),
  });
  const { adjustSight, dropSight, ...sight } = createSight({
    view,
    getDataList,
    dataIndexToCoordinate,
    // Reached on a change of bars, width or view, so scrolling to the first bar is what triggers
    // loading older ones.
    sightChanged: (range) => {
      executeAction('onVisibleRangeChange', range);
      loadMoreAround(range);
      refreshCrosshair();
    },
  });
  const { placeLoaded, placeNext, ...scrolling } = createScrolling({
    view,
    viewChanged,
    scrolled: (distance) => executeAction('onScroll', { distance }),
  });
  const zooming = createZooming({
    view,
    getDataList,
    getLayoutOptions,
    getZoomAnchor,
    getCrosshair: crosshair.getCrosshair,
    viewChanged,
    zoomed: (scale) => executeAction('onZoom', { scale }),
  });

  const { takePrecisions, recalculate, releaseIndicators, ...indicators } = createIndicators({
    getDataList,
    getSymbol,
    relayout,
  });

  // One flat object: should two parts offer the same name, the later spread wins without a
  // warning.
  return {
    ...actions,
    ...settings,
    ...series,
    ...places,
    ...crosshair,
    ...sight,
    ...indicators,
    ...scrolling,
    ...createScrollLimits({ view, viewChanged }),
    ...zooming,
    ...createDrawings({ chart, overlays, redrawOverlays }),
    ...createDrawingProgress({ overlays }),
    ...createDrawingPointer({ overlays, redrawOverlays }),

    // `releaseSeries` still calls `barsDropped`, which empties sight and crosshair as well.
    // Without `stopExtendTexts` the intervals would go on asking the chart for redraws.
    destroy(): void {
      releaseIndicators();
      releaseSeries();
      stopExtendTexts();
      overlays.clear();
      clearActions();
    },
  };
}

/**
 * Derived from the returned object, so a method added to a part appears here by itself.
 */
export type StoreImp = ReturnType<typeof createStore>;
