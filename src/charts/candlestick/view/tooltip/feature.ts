/*
 * Gives the size, look and place of the buttons in a tooltip. A button is measured first so that
 * room can be set aside, and its figures are then built at a point to which the caller has already
 * added the margins. There are two kinds: a glyph of an icon font, drawn as text, and a path drawn
 * over a square background.
 */
import type { FigureDescription } from '../../figures/figure';
import type { FeatureStyle } from '../../styles/style-types';
import { calcTextWidth } from '../../utils/fonts';

/**
 * A glyph is as wide as its font makes it, while a path fills a square of `size`.
 */
const iconWidth = (feature: FeatureStyle): number =>
  feature.type === 'icon_font'
    ? calcTextWidth(feature.content.code, feature.size, 'normal', feature.content.family)
    : (feature.size ?? 0);

/** Host code may leave out what is 0. */
export function measureFeature(feature: FeatureStyle): { width: number; height: number } {
  // A path of size 12 with a left margin of 6 and paddings of 2 on both sides comes to a width of
  // 22.
  const { marginLeft = 0, marginRight = 0, marginTop = 0, marginBottom = 0, size = 0 } = feature;
  const { paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0 } = feature;
  return {
    width: marginLeft + paddingLeft + iconWidth(feature) + paddingRight + marginRight,
    height: marginTop + paddingTop + size + paddingBottom + marginBottom,
  };
}

/** A button's figures with its left edge and top at a place; the first of them takes the pointer. */
export function featureFigures(
  feature: FeatureStyle,
  x: number,
  y: number,
  isActive: boolean,
): [FigureDescription, ...FigureDescription[]] {
  // An active button without an active colour keeps its plain one; the background does likewise.
  const color = (isActive && feature.activeColor) || feature.color;
  const backgroundColor = (isActive && feature.activeBackgroundColor) || feature.backgroundColor;
  const {
    size = 0,
    borderRadius,
    paddingLeft = 0,
    paddingTop = 0,
    paddingRight = 0,
    paddingBottom = 0,
  } = feature;
  if (feature.type === 'icon_font') {
    const { code, family } = feature.content;
    const padding = { paddingLeft, paddingTop, paddingRight, paddingBottom };
    const styles = { ...padding, borderRadius, size, family, color, backgroundColor };
    return [{ name: 'text', attrs: { x, y, text: code }, styles }];
  }
  const { path, style, lineWidth } = feature.content;
  const box = { width: size, height: size };
  return [
    {
      name: 'rect',
      attrs: { x, y, ...box },
      styles: { style: 'fill', color: backgroundColor, borderRadius },
    },
    {
      name: 'path',
      attrs: { path, x: x + paddingLeft, y: y + paddingTop, ...box },
      styles: { style, lineWidth, color },
    },
  ];
}

/** A button belongs to one of three places; any other is never drawn. */
export function classifyTooltipFeatures(features: readonly FeatureStyle[]) {
  // Filtering keeps the order of the styles within each place.
  const at = (position: FeatureStyle['position']) =>
    features.filter((feature) => feature.position === position);
  return { left: at('left'), middle: at('middle'), right: at('right') };
}
