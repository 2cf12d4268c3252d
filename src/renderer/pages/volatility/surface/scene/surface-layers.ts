/*
 * Builds the layers that depend on the model, adds their groups to the scene and hands out what
 * hovering needs. Taking them off the scene and freeing their resources are separate steps,
 * because the scene draws the next layers in between.
 */
import type { Scene } from 'three';
import type { SurfaceModel } from '../model/surface-model';
import { createAxisLayer } from './axis-layer';
import { disposeObject3D } from './dispose-object';
import { createGridLayer } from './grid-layer';
import { createHoverOverlay } from './hover-overlay';
import { createOpenInterestLayer } from './open-interest-layer';
import type { SceneStyles } from './scene-styles';
import { createSurfaceLayer } from './surface-layer';

export type SurfaceLayers = ReturnType<typeof createSurfaceLayers>;

/** Adds to the scene all that changes with the market's data. */
export function createSurfaceLayers(scene: Scene, model: SurfaceModel, styles: SceneStyles) {
  const interest = createOpenInterestLayer(model.dataset, styles);
  const hoverOverlay = createHoverOverlay(model, styles);
  const groups = [
    createSurfaceLayer(model, styles),
    interest.group,
    createAxisLayer(model.dataset, styles),
    createGridLayer(model.dataset, styles),
    hoverOverlay.group,
  ];
  scene.add(...groups);
  return {
    oiPickTargets: interest.pickTargets,
    hoverOverlay,
    // Only detaches the groups; their geometries and materials live on until `dispose`.
    remove: () => scene.remove(...groups),
    dispose: () => groups.forEach(disposeObject3D),
  };
}
