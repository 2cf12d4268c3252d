// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { BoxGeometry, CanvasTexture, Group, Mesh, MeshBasicMaterial, Sprite, SpriteMaterial } from 'three';
import { afterEach, expect, it, vi } from 'vitest';
import { InteractionHint } from './InteractionHint';
import { disposeObject3D } from './scene/dispose-object';
import { resolveHoverTooltipPosition } from './tooltip-position';
import VolatilitySurfaceView from './VolatilitySurfaceView';

// Unmounts what a test has rendered, so that the queries of the next one do not find it.
afterEach(cleanup);

it('says so where there are no 3-D graphics', () => {
  // The failure to get a drawing context is expected here, so its messages are kept out of the
  // test output.
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  render(<VolatilitySurfaceView simpleCharts={[]} currentProductUnd="M" strikeDecimals={0} />);
  expect(screen.getByText(/没有可用的 3D 图形/)).toBeTruthy();
  vi.restoreAllMocks();
});

it('brings the hint back', () => {
  render(<InteractionHint />);
  fireEvent.click(screen.getByLabelText('关闭提示'));
  expect(screen.queryByRole('alert')).toBeNull();
  fireEvent.click(screen.getByText('显示操作提示'));
  expect(screen.getByRole('alert').textContent).toContain('拖拽可旋转视角');
});

// The rows are bounded in turn by the right edge, a tooltip nearly as wide as the view, the top
// edge, and nothing. In the first, 180 + 16 = 196 would run out of the view, so left becomes 200 -
// 150 - 10 = 40. In the last, left is 20 + 16 = 36 and top is 100 - 60 - 16 = 24.
it.each([
  [{ anchorX: 180, tooltipWidth: 150 }, { left: 40 }],
  [{ anchorX: 180, tooltipWidth: 190 }, { left: 10 }],
  [{ anchorY: 5 }, { top: 10 }],
  [
    { anchorX: 20, anchorY: 100 },
    { left: 36, top: 24 },
  ],
])('keeps the tip of %o within the view', (at, expected) => {
  // Defaults that a row overrides; only the sides named in its expectation are compared.
  const sizes = { anchorX: 0, anchorY: 0, tooltipWidth: 60, tooltipHeight: 60 };
  const view = { containerWidth: 200, containerHeight: 200 };
  expect(resolveHoverTooltipPosition({ ...sizes, ...view, ...at })).toMatchObject(expected);
});

it('gives back each part of a scene once, also when objects share it', () => {
  const [geometry, map] = [new BoxGeometry(), new CanvasTexture(document.createElement('canvas'))];
  // Two sprite materials share the texture, and two meshes below share both the geometry and the
  // last material.
  const materials = [new SpriteMaterial({ map }), new SpriteMaterial({ map }), new MeshBasicMaterial()];
  const released = vi.fn();
  for (const resource of [geometry, map, ...materials]) {
    resource.addEventListener('dispose', ({ target }: { target: unknown }) => released(target));
  }
  const root = new Group().add(
    new Sprite(materials[0] as SpriteMaterial),
    new Group().add(new Sprite(materials[1] as SpriteMaterial)),
    new Mesh(geometry, materials[2]),
    new Mesh(geometry, materials[2]),
  );
  disposeObject3D(root);
  // The set shows that no part was left out, and the count of five that none was released twice.
  expect(new Set(released.mock.calls.flat())).toEqual(new Set([geometry, map, ...materials]));
  expect(released).toHaveBeenCalledTimes(5);
});
