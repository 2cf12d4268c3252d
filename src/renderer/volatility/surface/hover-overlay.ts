/*
 * Shows the hovered point of the surface with markers, guide lines, two curves along the surface
 * and three value labels. All objects are created once and hidden; `show` moves them, rewrites the
 * labels and reveals the group, and `clear` hides it again. Neither draws a frame, so the caller
 * has to render after each call.
 */
import { Group, Mesh, MeshBasicMaterial, SphereGeometry, type Vector3, type Vector3Tuple } from 'three';
import {
  buildMarkLineCoords,
  createGuideLine,
  createSurfaceMarkLine,
  updateGuideLine,
  updateSurfaceMarkLine,
} from './guide-lines';
import { createDynamicValueLabel, type SpriteLabel } from './labels';
import type { SceneStyles } from './scene-styles';
import { VOL_AXIS_X } from './surface-mappings';
import type { SurfaceModel } from './surface-model';

interface HoverOverlayDisplay {
  /** In the scene, on the surface or above a bar. */
  readonly point: Vector3;
  /**
   * The texts are written as they come; numbers and units are formatted by the caller.
   */
  readonly strikeText: string;
  readonly daysText: string;
  readonly volText: string;
}

/**
 * The group has to be added to the scene once; after that `show` and `clear` may be called in any
 * order.
 */
export interface SurfaceHoverOverlay {
  readonly group: Group;
  readonly show: (display: HoverOverlayDisplay) => void;
  readonly clear: () => void;
}

/** Leads the eye from a point to its strike, days and volatility on the axes. */
export function createHoverOverlay(
  { dataset, smoothGrid }: SurfaceModel,
  styles: SceneStyles,
): SurfaceHoverOverlay {
  const { hoverPoint, hoverYZ, axisLine } = styles.palette;
  const group = new Group();
  // Until the first `show` every object still sits at its initial place, so nothing may be seen
  // yet.
  group.visible = false;

  // One geometry serves all five markers; disposing it for one would take it from the others too.
  const sphere = new SphereGeometry(0.012, 14, 14);
  const addMarker = (color: string) => {
    const marker = new Mesh(sphere, new MeshBasicMaterial({ color }));
    group.add(marker);
    return marker;
  };
  // Adds an object and hands it back with its own type, which `group.add` would lose by returning
  // the group.
  const added = <T extends Parameters<Group['add']>[0]>(object: T): T => {
    group.add(object);
    return object;
  };

  const surfacePoint = addMarker(hoverPoint);
  // The other markers keep the default order 0, so this one is drawn after them.
  surfacePoint.renderOrder = 4;
  const [strikeFoot, volLevel, floorPoint, daysFoot] = [axisLine, hoverYZ, axisLine, axisLine].map(addMarker);
  const [drop, toStrike, toVol, toDays] = [axisLine, axisLine, hoverYZ, axisLine].map((color) =>
    added(createGuideLine(color)),
  );
  const smileLine = added(createSurfaceMarkLine(hoverYZ));
  const termLine = added(createSurfaceMarkLine(hoverYZ));
  const addLabel = (style: SceneStyles['hoverTextStyle']) => {
    const label = createDynamicValueLabel(style);
    group.add(label.sprite);
    return label;
  };
  const strikeLabel = addLabel(styles.hoverTextStyle);
  const daysLabel = addLabel(styles.hoverTextStyle);
  const volLabel = addLabel(styles.volAxisTextStyle);
  // The position is set on every call because the labels are created at the origin.
  const write = ({ sprite, update }: SpriteLabel, position: Vector3Tuple, text: string) => {
    sprite.position.set(...position);
    update(text);
  };

  return {
    group,
    show({ point, strikeText, daysText, volText }) {
      const { x, y, z } = point;
      const at: Vector3Tuple = [x, y, z];
      // The point is dropped to the floor at height 0 and led from there to the strike and expiry
      // edges, both at -1. The volatility line leaves from the point itself and keeps its height.
      const floor: Vector3Tuple = [x, 0, z];
      const strikeAxis: Vector3Tuple = [x, 0, -1];
      const volAxis: Vector3Tuple = [VOL_AXIS_X, y, -1];
      const daysAxis: Vector3Tuple = [-1, 0, z];
      surfacePoint.position.set(...at);
      strikeFoot!.position.set(...strikeAxis);
      volLevel!.position.set(...volAxis);
      floorPoint!.position.set(...floor);
      daysFoot!.position.set(...daysAxis);
      updateGuideLine(drop!, at, floor);
      updateGuideLine(toStrike!, floor, strikeAxis);
      updateGuideLine(toVol!, at, volAxis);
      updateGuideLine(toDays!, floor, daysAxis);

      // Strike and days are read back from the scene position, not from the texts, which may be
      // rounded.
      const strike = dataset.mappings.xToStrike(x);
      const days = dataset.mappings.zToDays(z);
      for (const [line, along] of [
        [smileLine, 'strike'],
        [termLine, 'days'],
      ] as const) {
        // Without a smooth grid there is no surface to follow, and empty coordinates replace those
        // of the previous point.
        updateSurfaceMarkLine(
          line,
          smoothGrid ? buildMarkLineCoords(dataset, smoothGrid, strike, days, along) : [],
        );
      }
      write(strikeLabel, [x, 0, -1.08], strikeText);
      write(daysLabel, [-1.08, 0, z], daysText);
      write(volLabel, [VOL_AXIS_X + 0.08, y, -1.04], volText);
      group.visible = true;
    },
    clear() {
      group.visible = false;
    },
  };
}
