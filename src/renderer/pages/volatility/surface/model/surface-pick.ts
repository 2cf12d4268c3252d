import { type Ray, Vector3 } from 'three';
import type { SmoothVolGrid } from './smooth-grid';
import type { SurfaceDataset } from './surface-dataset';
import { SURFACE_LAYOUT, VOL_AXIS_TOP } from './surface-mappings';
import { sampleSmoothVol } from './surface-sampling';

const STEP = 0.01;
const HALVINGS = 16;

const { xScale, zScale, volAxisBaseHeight } = SURFACE_LAYOUT;
/** The box of the surface, with air above and below. */
const LOWEST = new Vector3(-xScale, volAxisBaseHeight - STEP, -zScale);
const HIGHEST = new Vector3(xScale, VOL_AXIS_TOP + STEP, zScale);

/** The part of a ray in the box that holds the surface, as distances from its origin. */
function crossBox({ origin, direction }: Ray): [enter: number, leave: number] {
  let [enter, leave] = [0, Number.POSITIVE_INFINITY];
  for (const axis of ['x', 'y', 'z'] as const) {
    const [one, other] = [LOWEST, HIGHEST].map((end) => (end[axis] - origin[axis]) / direction[axis]);
    enter = Math.max(enter, Math.min(one!, other!));
    leave = Math.min(leave, Math.max(one!, other!));
  }
  return [enter, leave];
}

/**
 * Where a ray first meets the surface. Walks along the ray and looks when it has changed sides: the surface has some
 * 70,000 triangles, and to try them all takes a hundred times as long.
 */
export function pickSurfacePoint(
  ray: Ray,
  { mappings }: SurfaceDataset,
  grid: SmoothVolGrid,
): Vector3 | undefined {
  const place = new Vector3();
  const heightAt = (distance: number) => {
    const { x, y, z } = ray.at(distance, place);
    return y - mappings.volToY(sampleSmoothVol(grid, mappings.xToStrike(x), mappings.zToDays(z)));
  };
  const [enter, leave] = crossBox(ray);
  const isAbove = heightAt(enter) > 0;
  for (let last = enter; last < leave; last += STEP) {
    let [near, far] = [last, Math.min(last + STEP, leave)];
    if (heightAt(far) > 0 === isAbove) continue;
    for (let round = 0; round < HALVINGS; round++) {
      const middle = (near + far) / 2;
      if (heightAt(middle) > 0 === isAbove) near = middle;
      else far = middle;
    }
    return ray.at(far, new Vector3());
  }
  return undefined;
}
