import { BoxGeometry, Float32BufferAttribute, Group, InstancedMesh, Matrix4, MeshBasicMaterial } from 'three';
import { type OpenInterestBarLayout, resolveOpenInterestBarLayout } from '../model/bar-layout';
import type { SurfaceDataset, SurfaceOiPoint } from '../model/surface-dataset';
import { SURFACE_LAYOUT } from '../model/surface-mappings';
import type { SceneStyles } from './scene-styles';

/** So that a single lot can be seen, too. */
const LEAST_HEIGHT = 0.006;

/** Right and left, top and bottom, far and near: full colour where one looks first, and edges that can be seen. */
const FACE_SHADES = [0.6, 0.6, 1, 1, 0.85, 0.85];

/** The bars of one side; each instance shows the point at its index. */
interface OpenInterestPickTarget {
  readonly mesh: InstancedMesh;
  readonly points: readonly SurfaceOiPoint[];
}

/** Bars on the floor, put and call side by side at each strike. */
export function createOpenInterestLayer(dataset: SurfaceDataset, styles: SceneStyles) {
  const group = new Group();
  const layout = resolveOpenInterestBarLayout(dataset);
  const pickTargets = (['put', 'call'] as const).flatMap((side): OpenInterestPickTarget[] => {
    const points = dataset.oiPoints.filter((point) => point.side === side);
    if (points.length === 0) return [];
    const color = side === 'put' ? styles.oiPutColor : styles.oiCallColor;
    return [{ mesh: createOpenInterestInstances(points, dataset, color, layout), points }];
  });
  group.add(...pickTargets.map(({ mesh }) => mesh));
  return { group, pickTargets };
}

function createOpenInterestInstances(
  points: readonly SurfaceOiPoint[],
  { domain, mappings }: SurfaceDataset,
  color: string,
  { barWidth, barDepth, xOffset }: OpenInterestBarLayout,
): InstancedMesh {
  const material = new MeshBasicMaterial({ color, vertexColors: true });
  const box = new BoxGeometry(barWidth, 1, barDepth);
  const shades = FACE_SHADES.flatMap((shade) => new Array<number>(4 * 3).fill(shade));
  box.setAttribute('color', new Float32BufferAttribute(shades, 3));
  const mesh = new InstancedMesh(box, material, points.length);
  const matrix = new Matrix4();
  points.forEach(({ strike, daysToExpiry, side, value }, index) => {
    const height = Math.max(LEAST_HEIGHT, (value / domain.maxOi) * SURFACE_LAYOUT.oiAxisMaxHeight);
    const x = mappings.strikeToX(strike) + (side === 'put' ? -xOffset : xOffset);
    matrix.makeScale(1, height, 1).setPosition(x, height / 2, mappings.daysToZ(daysToExpiry));
    mesh.setMatrixAt(index, matrix);
  });
  return mesh;
}
