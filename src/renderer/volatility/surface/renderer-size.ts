import { MathUtils, type PerspectiveCamera, type WebGLRenderer } from 'three';
import type { OrbitControls } from 'three/addons/controls/OrbitControls.js';
import { PixelGrid, shiftToPixelGrid, watchPixelRatio } from '@/charts/surface/pixel-ratio';
import { elementScale } from '@/ui/page-scale';

const LARGEST_PIXEL_RATIO = 2;

/** What the camera takes in at a distance of 1, from its middle line: upwards, and at least to the sides. */
const HALF_HEIGHT = Math.tan(MathUtils.degToRad(45 / 2));
const LEAST_HALF_WIDTH = 0.67;
/** Of the view's height. */
const SHIFT_DOWN = 0.11;

interface View {
  readonly container: HTMLElement;
  readonly renderer: WebGLRenderer;
  readonly camera: PerspectiveCamera;
  readonly controls: OrbitControls;
}

/** Fills the container, one pixel of the canvas for one of the screen as long as that can be paid for. */
export function fitRenderer({ container, renderer, camera, controls }: View): void {
  const { domElement } = renderer;
  const pixels = new PixelGrid();
  pixels.measure(container);
  // Only sizes that are whole on the page and on the screen leave the letters as they were drawn.
  const whole = (size: number) => Math.ceil(Math.max(1, size) / (pixels.step || 1)) * (pixels.step || 1);
  const [width, height] = [whole(container.clientWidth), whole(container.clientHeight)];
  renderer.setPixelRatio(Math.min(pixels.ratio, LARGEST_PIXEL_RATIO));
  renderer.setSize(width, height);
  camera.aspect = width / height;
  // A narrow view stands further back, so that no axis is cut off.
  const halfHeight = Math.max(HALF_HEIGHT, LEAST_HALF_WIDTH / camera.aspect);
  camera.fov = 2 * MathUtils.radToDeg(Math.atan(halfHeight));
  // Room for the panels above it.
  camera.setViewOffset(width, height, 0, -SHIFT_DOWN * height, width, height);
  domElement.style.transform = '';
  const { x, y } = shiftToPixelGrid(domElement, { x: 0, y: 0 });
  domElement.style.transform = `translate(${x}px, ${y}px)`;
  // The controls count the pointer's way in pixels of the window.
  controls.rotateSpeed = 1 / elementScale(container);
  controls.panSpeed = controls.rotateSpeed;
}

/** Follows the container's size and the zoom of its page. Returns the end. */
export function observeSurfaceRendererResize(view: View, render: () => void): () => void {
  const resize = () => {
    fitRenderer(view);
    render();
  };
  const observer = new ResizeObserver(resize);
  observer.observe(view.container);
  const stopWatchingRatio = watchPixelRatio(view.container, resize);
  return () => {
    observer.disconnect();
    stopWatchingRatio();
  };
}
