/*
 * Lights the scene with ambient and sky light and three directional lights, with strengths chosen
 * by the dark or light theme. Lights are only added, so a second call on the same scene would
 * brighten it further.
 */
import { AmbientLight, DirectionalLight, HemisphereLight, type Scene } from 'three';
import type { SceneStyles } from './scene-styles';

/** Much light from all sides: a colour stands for the same volatility wherever it lies. */
const INTENSITIES = {
  dark: { ambient: 0.7, hemisphere: 0.8, key: 0.1, fill: 0.8, rim: 0.8 },
  light: { ambient: 0.5, hemisphere: 0.5, key: 0.1, fill: 0.1, rim: 0.1 },
};

export function addSurfaceLights(scene: Scene, { isDark, palette }: SceneStyles): void {
  const { ambient, hemisphere, key, fill, rim } = INTENSITIES[isDark ? 'dark' : 'light'];
  // Only the direction of the position counts: such a light shines towards the origin with
  // parallel rays, whatever its distance.
  const shineFrom = (x: number, y: number, z: number, intensity: number, color = 'white') => {
    const light = new DirectionalLight(color, intensity);
    light.position.set(x, y, z);
    return light;
  };
  scene.add(
    new AmbientLight('white', ambient),
    new HemisphereLight(palette.sky, palette.ground, hemisphere),
    shineFrom(3, 5, 3, key),
    shineFrom(-2.5, 2.2, -3, fill),
    shineFrom(-4.5, 3.2, 3.8, rim, palette.rim),
  );
}
