import { describe, expect, test, vi } from 'vitest';
import type { Overlay, OverlayScope, PluginError, Primitive } from '../contract';
import { InvalidationMask } from '../invalidation-mask';
import { CanvasOverlayHost } from './canvas-overlay-host';
import { CanvasPrimitiveHost } from './canvas-primitive-host';

const scope = { context: { save() {}, restore() {} } } as unknown as OverlayScope;
const point = { x: 3, y: 4 };

function hosts() {
  const errors: string[] = [];
  const reportError = ({ pluginId, stage }: PluginError) => errors.push(`${pluginId} ${stage}`);
  const overlays = new CanvasOverlayHost(reportError);
  const invalidate = vi.fn();
  const state = { isDestroyed: false };
  const primitives = new CanvasPrimitiveHost({
    overlayHost: overlays,
    invalidate,
    isDestroyed: () => state.isDestroyed,
    reportError,
  });
  return { overlays, primitives, errors, invalidate, state };
}

describe('CanvasOverlayHost', () => {
  test('paints from below, asks for hits from above, and survives what fails', () => {
    const { overlays, errors } = hosts();
    const drawn: string[] = [];
    const overlay = (id: string, changes: Partial<Overlay> = {}): Overlay => ({
      id,
      draw: () => void drawn.push(id),
      hitTest: () => ({ cursor: id }),
      ...changes,
    });
    const fail = () => {
      throw new Error('broken');
    };
    overlays.register('p', overlay('top', { zOrder: 1 }));
    overlays.register('p', overlay('first'));
    overlays.register('p', overlay('second'));
    overlays.register('p', overlay('broken', { zOrder: 2, draw: fail, hitTest: fail }));
    overlays.register('p', overlay('under', { layer: 'underlay', zOrder: 9 }));
    overlays.draw('series', scope);
    expect(drawn).toEqual(['first', 'second', 'top']);
    expect(overlays.hitTest(scope, point)?.hit.cursor).toBe('top');
    expect(errors).toEqual(['p render', 'p hit-test']);
    expect(() => overlays.register('p', overlay('top'))).toThrow('Duplicate Canvas overlay: p:top');
    expect(() => overlays.register('q', overlay('top', { zOrder: Number.NaN }))).toThrow(
      'must be finite: q:top',
    );
  });

  test('an overlay holds the pointer that is pressed on it', () => {
    const { overlays } = hosts();
    const phases: string[] = [];
    const handle: Overlay = {
      id: 'handle',
      draw() {},
      hitTest: () => ({ cursor: 'grab' }),
      onPointerEvent: ({ phase, pointerId }) => void phases.push(`${phase} ${pointerId}`),
    };
    const end = overlays.register('p', handle);
    expect(overlays.begin(scope, point, 1)).toEqual({ cursor: 'grab' });
    expect([overlays.move(scope, point, 2), overlays.move(scope, point, 1)]).toEqual([false, true]);
    expect(overlays.finish(scope, point, 1, true)).toBe(true);
    overlays.begin(scope, point, 7);
    end();
    expect(overlays.activePointerId).toBeUndefined();
    expect(phases).toEqual(['down 1', 'move 1', 'cancel 1', 'down 7']);
  });
});

describe('CanvasPrimitiveHost', () => {
  test('a primitive is told of its life, and asks for its own repaints', () => {
    const { primitives, invalidate, state } = hosts();
    const told: string[] = [];
    let update: ((layer?: 'interaction') => void) | undefined;
    const primitive: Primitive = {
      id: 'wall',
      attached({ requestUpdate }) {
        told.push('attached');
        update = requestUpdate;
      },
      detached: () => void told.push('detached'),
    };
    const end = primitives.api.attach(primitive);
    expect(() => primitives.api.attach(primitive)).toThrow('Duplicate Canvas primitive: wall');
    expect(primitives.api.list()).toEqual([{ id: 'wall', layer: 'series', zOrder: 0 }]);
    invalidate.mockClear();
    update!('interaction');
    expect(invalidate).toHaveBeenCalledExactlyOnceWith(InvalidationMask.Interaction);
    end();
    primitives.api.detach('wall');
    expect(told).toEqual(['attached', 'detached']);
    state.isDestroyed = true;
    expect(() => primitives.api.attach(primitive)).toThrow('Canvas chart is destroyed');
  });

  test('several layers come all or not at all', () => {
    const { primitives, overlays, errors } = hosts();
    const layer = { id: 'a', draw() {}, hitTest: () => ({ payload: 5 }) };
    expect(() => primitives.attach({ id: 'one', layers: () => [layer, layer] })).toThrow(RangeError);
    expect(overlays.hitTest(scope, point)).toBeUndefined();
    primitives.attach({ id: 'one', layers: () => [layer] });
    expect(overlays.hitTest(scope, point)?.hit).toEqual({
      kind: 'primitive',
      primitiveId: 'one',
      payload: 5,
      ...point,
    });
    expect(errors).toEqual([]);
  });

  test('their prices are joined; one that fails or has none counts for nothing', () => {
    const { primitives, errors } = hosts();
    expect(primitives.collectAutoscalePriceRange()).toBeUndefined();
    const prices = [{ min: 5, max: 6 }, { min: Number.NaN, max: 9 }, { min: 4, max: 4 }, undefined];
    prices.forEach((price, at) => {
      primitives.attach({ id: `p${at}`, autoscaleInfo: () => price && { price } });
    });
    primitives.attach({
      id: 'broken',
      autoscaleInfo: () => {
        throw new Error('broken');
      },
    });
    expect(primitives.collectAutoscalePriceRange()).toEqual({ min: 4, max: 9 });
    expect(errors).toEqual(['extension:broken render']);
  });
});
