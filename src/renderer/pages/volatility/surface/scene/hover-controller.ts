/*
 * Turns pointer events into a reading of the nearest bar or surface point, shows it in the overlay
 * and reports it to the page. Events only store the pointer and ask for a frame; `pick` then casts
 * a ray, compares what it hits and either shows or clears. The overlay's visibility doubles as the
 * record of whether something is being reported. `dispose` must be called to take the listeners
 * off the canvas.
 */
import { type Intersection, type PerspectiveCamera, Raycaster, Vector2, Vector3 } from 'three';
import { frameClock } from '@/charts/surface/shared-frame-clock';
import { formatNumber } from '@/shared-core/format/numbers';
import { type Point, pointIn } from '@/ui/page-scale';
import type { HoverHandler, SurfaceHoverInfo } from '../model/hover-info';
import { getSurfaceVolAt } from '../model/row-interpolation';
import { findOpenInterestSnapshot, getOpenInterestSnapshot } from '../model/surface-dataset';
import type { SurfaceModel } from '../model/surface-model';
import { pickSurfacePoint } from '../model/surface-pick';
import { sampleSmoothVol } from '../model/surface-sampling';
import type { SurfaceLayers } from './surface-layers';

interface Options {
  readonly camera: PerspectiveCamera;
  readonly domElement: HTMLCanvasElement;
  readonly model: SurfaceModel;
  readonly layers: SurfaceLayers;
  readonly strikeDecimals: number;
  readonly onHoverInfoChange: HoverHandler;
  /** Asks for a frame. */
  readonly invalidate: () => void;
}

type Picked = Omit<SurfaceHoverInfo, 'x' | 'y'> & { readonly point: Vector3 };

/** Tells what lies under the pointer, and marks it in the scene. */
export function createSurfaceHoverController({
  camera,
  domElement,
  model: { dataset, smoothGrid },
  layers: { oiPickTargets, hoverOverlay },
  strikeDecimals,
  onHoverInfoChange,
  invalidate,
}: Options) {
  const { mappings } = dataset;
  const raycaster = new Raycaster();
  const bars = oiPickTargets.map(({ mesh }) => mesh);
  let pointer: Point | undefined;
  // The frame asked for and not yet run; at most one at a time.
  let pending: number | undefined;

  const show = (at: Point, { point, ...values }: Picked) => {
    hoverOverlay.show({
      point,
      strikeText: formatNumber(values.strike, strikeDecimals),
      daysText: `${formatNumber(values.daysToExpiry, 0)}天`,
      volText: `${formatNumber(values.vol, 2)}%`,
    });
    invalidate();
    // The place on the canvas goes out with the values, while the point in the scene stays here.
    onHoverInfoChange({ ...at, ...values });
  };
  const clear = () => {
    // Without this, each move over empty ground would ask for a frame and report nothing anew.
    if (!hoverOverlay.group.visible) return;
    hoverOverlay.clear();
    invalidate();
    onHoverInfoChange(undefined);
  };

  const readBar = ({ object, instanceId = -1 }: Intersection): Picked | undefined => {
    // The instance's number is the index of its point. A hit without one becomes -1, which finds
    // no bar.
    const bar = oiPickTargets.find(({ mesh }) => mesh === object)?.points[instanceId];
    if (!bar) return undefined;
    const { strike, daysToExpiry } = bar;
    // Strikes without a volatility of their own have that of the surface as it is drawn there.
    const vol = smoothGrid
      ? sampleSmoothVol(smoothGrid, strike, daysToExpiry)
      : getSurfaceVolAt(strike, daysToExpiry, dataset);
    // On the surface above the bar: there the curves of its strike and its day cross.
    const { strikeToX, volToY, daysToZ } = mappings;
    const point = new Vector3(strikeToX(strike), volToY(vol), daysToZ(daysToExpiry));
    return { point, strike, daysToExpiry, vol, ...getOpenInterestSnapshot(dataset, strike, daysToExpiry) };
  };
  const readSurface = (point: Vector3): Picked => {
    const [strike, daysToExpiry] = [mappings.xToStrike(point.x), mappings.zToDays(point.z)];
    // There may be no open interest at this strike and day; both values are then undefined.
    const { putOi, callOi } = findOpenInterestSnapshot(dataset, strike, daysToExpiry) ?? {};
    // Read back from the height that was hit, so it fits the marked point.
    return { point, strike, daysToExpiry, vol: mappings.yToVol(point.y), putOi, callOi };
  };
  const pick = () => {
    // Freed before anything can return, or later moves would never get a frame.
    pending = undefined;
    const { clientWidth: width, clientHeight: height } = domElement;
    if (!pointer || width <= 0 || height <= 0) return clear();
    // From pixels to the range -1 to 1, with y turned upwards: in a canvas 800 wide and 400 high,
    // (600, 100) becomes (0.5, 0.5).
    raycaster.setFromCamera(new Vector2((pointer.x / width) * 2 - 1, 1 - (pointer.y / height) * 2), camera);
    // Hits come sorted by distance, so the first is the nearest.
    const [bar] = raycaster.intersectObjects(bars, false);
    const point = smoothGrid && pickSurfacePoint(raycaster.ray, dataset, smoothGrid);
    // Both distances start at the camera. A bar also wins when the ray misses the surface, or when
    // there is no smooth grid.
    const isBarNearer = bar && !(point && point.distanceTo(camera.position) < bar.distance);
    const picked = isBarNearer ? readBar(bar) : point && readSurface(point);
    if (picked) show(pointer, picked);
    else clear();
  };

  // Once a frame, and not while the camera turns.
  const moved = (event: PointerEvent) => {
    // A pressed button drops the pointer, so the next pick clears the reading.
    pointer = event.buttons === 0 ? pointIn(domElement, event) : undefined;
    // Further moves before the frame only replace the pointer, and `pick` reads the latest.
    pending ??= frameClock.request(pick);
  };
  const left = () => {
    pointer = undefined;
    pending ??= frameClock.request(pick);
  };
  domElement.addEventListener('pointermove', moved);
  domElement.addEventListener('pointerleave', left);
  return {
    dispose() {
      // A pick still waiting would otherwise run after this and show the overlay again.
      if (pending !== undefined) frameClock.cancel(pending);
      domElement.removeEventListener('pointermove', moved);
      domElement.removeEventListener('pointerleave', left);
      clear();
    },
  };
}
