import { clamp } from '@/shared-core/format/numbers';

/** The bar of icons, which is all that is left of a closed sidebar. In pixels, like all widths here. */
export const LIGHT_CHART_ACTIVITY_BAR_WIDTH = 48;

const MIN_CONTENT_WIDTH = 320;
const MAX_CONTENT_WIDTH = 720;

const getExpandedSidebarWidth = (contentWidth: number): number =>
  contentWidth + LIGHT_CHART_ACTIVITY_BAR_WIDTH;

export const SIDEBAR_BOUNDS = {
  collapsedSize: LIGHT_CHART_ACTIVITY_BAR_WIDTH,
  minSize: getExpandedSidebarWidth(MIN_CONTENT_WIDTH),
  maxSize: getExpandedSidebarWidth(MAX_CONTENT_WIDTH),
} as const;

/** The width of an open sidebar whose content had this width last. */
export const resolvePanelSize = (contentWidth: number): number =>
  getExpandedSidebarWidth(
    Number.isFinite(contentWidth)
      ? clamp(contentWidth, MIN_CONTENT_WIDTH, MAX_CONTENT_WIDTH)
      : MIN_CONTENT_WIDTH,
  );

/** What the content has of an open sidebar. */
export const resolveExpandedSidebarContentWidth = (panelWidth: number): number =>
  Math.max(MIN_CONTENT_WIDTH, Math.round(panelWidth - LIGHT_CHART_ACTIVITY_BAR_WIDTH));
