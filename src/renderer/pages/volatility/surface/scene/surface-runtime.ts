import { PerspectiveCamera, Scene, type Vector3Tuple, WebGLRenderer } from 'three';
import { OrbitControls } from 'three/addons/controls/OrbitControls.js';
import { createSurfaceRenderLoop } from './render-loop';
import { createPixelAlignment, fitRenderer, observeSurfaceRendererResize } from './renderer-size';

const DEFAULT_CAMERA_POSITION: Vector3Tuple = [-1.7, 0.3, -2.7];
const DEFAULT_CAMERA_TARGET: Vector3Tuple = [0, 0.1, 0];
const [NEAR, FAR] = [0.01, 100];

/** A camera in an empty scene that the user can turn. Throws where there are no 3-D graphics. */
export function createSurfaceRuntime(container: HTMLElement) {
  const scene = new Scene();
  const renderer = new WebGLRenderer({ antialias: true, alpha: true });
  renderer.setClearColor('black', 0);
  const { domElement } = renderer;
  container.append(domElement);

  const camera = new PerspectiveCamera();
  Object.assign(camera, { near: NEAR, far: FAR });
  camera.position.set(...DEFAULT_CAMERA_POSITION);
  const controls = new OrbitControls(camera, domElement);
  controls.enableDamping = true;
  controls.dampingFactor = 0.05;
  controls.minPolarAngle = 0.3;
  controls.maxPolarAngle = 1.45;
  controls.target.set(...DEFAULT_CAMERA_TARGET);
  controls.update();

  const view = { container, renderer, camera, controls };
  fitRenderer(view);
  const align = createPixelAlignment(domElement);
  const render = () => {
    align();
    renderer.render(scene, camera);
  };
  const loop = createSurfaceRenderLoop({ controls, render, mode: 'demand' });
  // A canvas is empty once its size has changed, so it is drawn within the same frame.
  const stopObserving = observeSurfaceRendererResize(view, render);
  domElement.addEventListener('webglcontextrestored', loop.invalidate);

  return {
    scene,
    camera,
    domElement,
    /** Draws at once. */
    render,
    /** Asks for a frame. */
    invalidate: loop.invalidate,
    start: loop.start,
    dispose() {
      loop.dispose();
      domElement.removeEventListener('webglcontextrestored', loop.invalidate);
      stopObserving();
      controls.dispose();
      renderer.dispose();
      // The browser keeps few drawing contexts and takes away the oldest when there are too many.
      renderer.forceContextLoss();
      domElement.remove();
    },
  };
}
