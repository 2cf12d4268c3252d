/*
 * Builds the default look of overlay figures from one blue: opaque for lines, points, polygons and
 * text boxes, faded for the borders of points and the fill of rectangles and circles.
 */
import { border, Color, faded, labelText } from './fragments';
import type { OverlayStyle } from './style-types';

export const getDefaultOverlayStyle = (): OverlayStyle => {
  const edge = faded(Color.BLUE, 0.35);
  const shade = faded(Color.BLUE, 0.25);
  // Spread into line and arc, which each bring a dash list of their own; otherwise both would
  // point to this one array.
  const stroke = { style: 'solid', color: Color.BLUE, size: 1, dashedValue: [2, 2] } as const;
  return {
    point: {
      color: Color.BLUE,
      borderColor: edge,
      borderSize: 1,
      radius: 5,
      activeColor: Color.BLUE,
      activeBorderColor: edge,
      activeBorderSize: 3,
      activeRadius: 5,
    },
    line: { ...stroke, dashedValue: [2, 2], smooth: false },
    rect: { style: 'fill', color: shade, ...border(1, Color.BLUE), borderRadius: 0 },
    polygon: { style: 'fill', color: Color.BLUE, ...border(1, Color.BLUE) },
    circle: { style: 'fill', color: shade, ...border(1, Color.BLUE) },
    arc: { ...stroke, dashedValue: [2, 2] },
    text: { ...labelText(1, Color.BLUE), backgroundColor: Color.BLUE },
  };
};
