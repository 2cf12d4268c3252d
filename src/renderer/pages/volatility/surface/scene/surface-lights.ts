import { AmbientLight, DirectionalLight } from 'three';

/** Together a surface that faces the light has just the colour of the legend. */
const AMBIENT = 0.74;

/** Soft light, which shows the shape and leaves every colour the volatility that it stands for. */
export function createSurfaceLights() {
  const side = new DirectionalLight('white', (1 - AMBIENT) * Math.PI);
  side.position.set(-2.5, 2.2, -3);
  return [new AmbientLight('white', AMBIENT * Math.PI), side];
}
