import type { HoverHandler } from '../model/hover-info';
import type { SurfaceModel } from '../model/surface-model';
import { createSurfaceHoverController } from './hover-controller';
import { createSceneStyles } from './scene-styles';
import { createSurfaceLayers } from './surface-layers';
import { createSurfaceLights } from './surface-lights';
import { createSurfaceRuntime } from './surface-runtime';

interface SurfaceContent {
  readonly model: SurfaceModel;
  readonly strikeDecimals: number;
}

export type VolatilitySurfaceScene = ReturnType<typeof createVolatilitySurfaceScene>;

/** The live surface in an element, in the colours of the theme on the screen. */
export function createVolatilitySurfaceScene(
  container: HTMLElement,
  isDark: boolean,
  content: SurfaceContent,
  onHoverInfoChange: HoverHandler,
) {
  const styles = createSceneStyles(isDark);
  const runtime = createSurfaceRuntime(container);
  runtime.scene.add(...createSurfaceLights());

  const show = ({ model, strikeDecimals }: SurfaceContent) => {
    const layers = createSurfaceLayers(runtime.scene, model, styles);
    const hover = createSurfaceHoverController({
      ...runtime,
      model,
      layers,
      strikeDecimals,
      onHoverInfoChange,
    });
    return {
      remove() {
        hover.dispose();
        layers.remove();
      },
      dispose: layers.dispose,
    };
  };
  let shown = show(content);
  runtime.start();
  return {
    /** Shows new data and leaves the camera where the user has put it. */
    update(next: SurfaceContent) {
      const last = shown;
      last.remove();
      shown = show(next);
      // The new picture takes over the programs of the graphics card; without it they would be built again.
      runtime.render();
      last.dispose();
    },
    dispose() {
      shown.remove();
      shown.dispose();
      runtime.dispose();
    },
  };
}
