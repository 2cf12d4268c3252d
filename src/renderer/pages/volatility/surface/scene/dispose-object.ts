/*
 * Walks the tree once to gather geometries, materials and their textures in a set, and only then
 * disposes of them, so that a part used by several objects is released once.
 */
import type { BufferGeometry, Material, Object3D } from 'three';

const MATERIAL_TEXTURE_KEYS = ['map', 'alphaMap', 'emissiveMap', 'normalMap', 'roughnessMap', 'metalnessMap'];

type Drawn = Object3D & { geometry?: BufferGeometry; material?: Material | Material[] };
type Disposable = { dispose(): void };

/** Gives back the graphics memory of all that is drawn below an object, shared parts once. */
export function disposeObject3D(root: Object3D): void {
  const used = new Set<Disposable | undefined>();
  root.traverse((object) => {
    // Groups have neither part: the empty list skips the loop, and an undefined geometry is passed
    // over at the end.
    const { geometry, material = [] } = object as Drawn;
    used.add(geometry);
    // Holds buffers of its own for its instances, besides the geometry.
    if ('isInstancedMesh' in object) used.add(object as unknown as Disposable);
    for (const one of [material].flat()) {
      const slots = one as unknown as Record<string, Disposable | null | undefined>;
      for (const key of MATERIAL_TEXTURE_KEYS) used.add(slots[key] ?? undefined);
      used.add(one);
    }
  });
  for (const resource of used) resource?.dispose();
}
