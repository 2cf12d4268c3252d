import { MathUtils, type PerspectiveCamera, type WebGLRenderer } from 'three';
import type { OrbitControls } from 'three/addons/controls/OrbitControls.js';
import { PixelGrid, shiftToPixelGrid, watchPixelRatio } from '@/charts/surface/pixel-ratio';
import { elementScale } from '@/ui/page-scale';

const LARGEST_PIXEL_RATIO = 2;

/** What the camera takes in at a distance of 1, from its middle line: upwards, and at least to the sides. */
const HALF_HEIGHT = Math.tan(MathUtils.degToRad(45 / 2));
const LEAST_HALF_WIDTH = 0.69;
/** Makes room for the panels above the surface: a share of the height, and the pixels that are enough. */
const SHIFT_DOWN = { share: 0.16, most: 80 };

interface View {
  readonly container: HTMLElement;
  readonly renderer: WebGLRenderer;
  readonly camera: PerspectiveCamera;
  readonly controls: OrbitControls;
}

/** Fills the container, one pixel of the canvas for one of the screen as long as that can be paid for. */
export function fitRenderer({ container, renderer, camera, controls }: View): void {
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
  const shift = Math.min(SHIFT_DOWN.share * height, SHIFT_DOWN.most);
  camera.setViewOffset(width, height, 0, -shift, width, height);
  // The controls count the pointer's way in pixels of the window.
  controls.rotateSpeed = 1 / elementScale(container);
  controls.panSpeed = controls.rotateSpeed;
}

/** Keeps a canvas on whole pixels of the screen, wherever its widget has been moved to. */
export function createPixelAlignment(canvas: HTMLCanvasElement): () => void {
  let shift = { x: 0, y: 0 };
  return () => {
    const next = shiftToPixelGrid(canvas, shift);
    if (next.x === shift.x && next.y === shift.y) return;
    shift = next;
    canvas.style.transform = `translate(${shift.x}px, ${shift.y}px)`;
  };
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
