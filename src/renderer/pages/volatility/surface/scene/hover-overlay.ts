/*
 * Holds the marker, guide lines, curves and texts that explain one hovered point. All objects are
 * made once and hidden; small helpers add each to the group and hand back a function that moves
 * it. `show` calls these functions with places derived from the point and then makes the group
 * visible, while `clear` only hides it, so that hovering creates no new scene objects here.
 */
import { Group, Mesh, MeshBasicMaterial, SphereGeometry, type Vector3, type Vector3Tuple } from 'three';
import {
  buildMarkLineCoords,
  createGuideLine,
  createSurfaceMarkLine,
  updateGuideLine,
  updateSurfaceMarkLine,
} from '../model/guide-lines';
import { VOL_AXIS_X } from '../model/surface-mappings';
import type { SurfaceModel } from '../model/surface-model';
import { createDynamicValueLabel } from './labels';
import type { SceneStyles } from './scene-styles';
import type { SpriteTextStyle } from './sprite-text';

interface HoverOverlayDisplay {
  /** In the scene, on the surface or above a bar. */
  readonly point: Vector3;
  readonly strikeText: string;
  readonly daysText: string;
  readonly volText: string;
}

interface SurfaceHoverOverlay {
  readonly group: Group;
  readonly show: (display: HoverOverlayDisplay) => void;
  readonly clear: () => void;
}

/** Leads the eye from a point to its strike, days and volatility on the axes. */
export function createHoverOverlay(
  { dataset, smoothGrid }: SurfaceModel,
  { palette, hoverTextStyle, volAxisTextStyle }: SceneStyles,
): SurfaceHoverOverlay {
  const { hoverPoint, hoverYZ, axisLine, background } = palette;
  const group = new Group();
  // The hover controller reads this flag to know whether there is anything to clear.
  group.visible = false;

  // One shape shared by all five markers; only their materials differ.
  const sphere = new SphereGeometry(0.012, 14, 14);
  const addMarker = (color: string) => {
    const marker = new Mesh(sphere, new MeshBasicMaterial({ color }));
    group.add(marker);
    return marker;
  };
  /** A line to a place, with a marker there. */
  const addGuide = (color: string) => {
    const marker = addMarker(color);
    const line = createGuideLine(color);
    group.add(line);
    return (from: Vector3Tuple, to: Vector3Tuple) => {
      marker.position.set(...to);
      updateGuideLine(line, from, to);
    };
  };
  // One of the two curves through the point. Without a smooth grid it gets an empty list of
  // coordinates, and the straight guides still work.
  const addMarkLine = (along: 'strike' | 'days') => {
    const line = createSurfaceMarkLine(hoverYZ);
    group.add(line);
    return (strike: number, days: number) =>
      updateSurfaceMarkLine(
        line,
        smoothGrid ? buildMarkLineCoords(dataset, smoothGrid, strike, days, along) : [],
      );
  };
  const addLabel = (style: SpriteTextStyle) => {
    const { sprite, update } = createDynamicValueLabel({ ...style, groundColor: background });
    // Over the labels of the axes.
    sprite.renderOrder = 20;
    group.add(sprite);
    return (position: Vector3Tuple, text: string) => {
      sprite.position.set(...position);
      update(text);
    };
  };

  const surfacePoint = addMarker(hoverPoint);
  // Drawn after objects of a lower order, such as the guides' markers, which keep the default of
  // 0.
  surfacePoint.renderOrder = 4;
  const [leadToFloor, leadToStrike, leadToDays] = [
    addGuide(axisLine),
    addGuide(axisLine),
    addGuide(axisLine),
  ];
  // In the colour of the curves, which sets it apart from the three guides on and to the floor.
  const leadToVol = addGuide(hoverYZ);
  const [drawSmile, drawTerm] = [addMarkLine('strike'), addMarkLine('days')];
  const [writeStrike, writeDays] = [addLabel(hoverTextStyle), addLabel(hoverTextStyle)];
  const writeVol = addLabel(volAxisTextStyle);

  return {
    group,
    show({ point, strikeText, daysText, volText }) {
      const { x, y, z } = point;
      // Straight below the point; the guides to the strike and day axes start here, not at the
      // point itself.
      const floor: Vector3Tuple = [x, 0, z];
      surfacePoint.position.copy(point);
      leadToFloor([x, y, z], floor);
      leadToStrike(floor, [x, 0, -1]);
      leadToDays(floor, [-1, 0, z]);
      // Stays at the point's height, so it ends on the axis at the volatility itself.
      leadToVol([x, y, z], [VOL_AXIS_X, y, -1]);

      // Worked back from the place in the scene, so the curves cross at the marked point whatever
      // rounding the texts have had.
      const [strike, days] = [dataset.mappings.xToStrike(x), dataset.mappings.zToDays(z)];
      drawSmile(strike, days);
      drawTerm(strike, days);

      // Slightly outside the axis at -1, to leave the marker at the guide's end uncovered.
      writeStrike([x, 0, -1.08], strikeText);
      writeDays([-1.08, 0, z], daysText);
      writeVol([VOL_AXIS_X + 0.08, y, -1.04], volText);
      // Last, when every part has its new place.
      group.visible = true;
    },
    clear() {
      group.visible = false;
    },
  };
}
