import { expect, test, vi } from 'vitest';
import { CanvasOverlayHost } from '../layers/canvas-overlay-host';
import { type CanvasChartPlugin, CanvasChartPluginHost } from './canvas-chart-plugin-host';
import { type CanvasPluginContext, createPluginContext } from './plugin-context';

type Plugin = CanvasChartPlugin<CanvasPluginContext<object>>;

function host() {
  const errors: string[] = [];
  const overlayHost = new CanvasOverlayHost(() => {});
  const state = { isDestroyed: false };
  const invalidate = vi.fn();
  const source = {
    chart: {},
    overlayHost,
    registerStateExtension: () => () => {},
    isDestroyed: () => state.isDestroyed,
    invalidate,
  };
  const plugins = new CanvasChartPluginHost<CanvasPluginContext<object>>({
    isDestroyed: source.isDestroyed,
    reportError: ({ pluginId, stage }) => errors.push(`${pluginId} ${stage}`),
    createContext: (id, onDispose) => createPluginContext(source, id, onDispose),
  });
  return { plugins, api: plugins.api, errors, overlayHost, state, invalidate };
}

const plugin = (id: string, changes: Partial<Plugin> = {}): Plugin => ({
  id,
  version: '1',
  apiVersion: 1,
  setup: () => undefined,
  ...changes,
});

test('what a plug-in has registered goes with it, the last first', () => {
  const { api, overlayHost, invalidate } = host();
  const gone: string[] = [];
  const end = api.register(
    plugin('levels', {
      setup({ registerOverlay, onDispose }) {
        registerOverlay({ id: 'a', draw() {}, hitTest: () => ({ cursor: 'help' }) });
        onDispose(() => gone.push('first'));
        return () => gone.push('last');
      },
    }),
  );
  const isHit = () => overlayHost.hitTest({} as never, { x: 0, y: 0 }) !== undefined;
  expect(isHit()).toBe(true);
  invalidate.mockClear();
  end();
  end();
  expect([isHit(), gone, api.list()]).toEqual([false, ['last', 'first'], []]);
  // What it has painted goes too.
  expect(invalidate).toHaveBeenCalledTimes(1);
});

test('none goes while another one needs it', () => {
  const { api, plugins } = host();
  const gone: string[] = [];
  const dependencies = [{ id: 'b', version: '1' }];
  api.register(plugin('b', { setup: () => () => gone.push('b') }));
  api.register(plugin('a', { dependencies, setup: () => () => gone.push('a') }));
  expect(() => api.remove('b')).toThrow('Canvas plugin is required by a: b');
  expect(api.list().map(({ id }) => id)).toEqual(['b', 'a']);
  plugins.destroy();
  expect(gone).toEqual(['a', 'b']);
});

test.each<[Partial<Plugin>, string]>([
  [{ apiVersion: 2 as never }, 'Unsupported Canvas plugin API version: x@2'],
  [{ dependencies: [{ id: 'x', version: '1' }] }, 'Canvas plugin cannot depend on itself: x'],
  [{ dependencies: [{ id: 'c', version: '1' }] }, 'Missing Canvas plugin dependency: x -> c@1'],
  [{ dependencies: [{ id: 'b', version: '2' }] }, 'x requires b@2, installed 1'],
  [{ id: 'b' }, 'Duplicate Canvas plugin: b'],
])('%o is refused', (changes, message) => {
  const { api } = host();
  api.register(plugin('b'));
  expect(() => api.register(plugin('x', changes))).toThrow(message);
  expect(api.list()).toHaveLength(1);
});

test('a failed set-up is cleaned up, a failed end is told at the end', () => {
  const { api, errors } = host();
  const cleaned = vi.fn();
  const fail = () => {
    throw new Error('broken');
  };
  const setup: Plugin['setup'] = ({ onDispose }) => {
    onDispose(cleaned);
    return fail();
  };
  expect(() => api.register(plugin('x', { setup }))).toThrow('broken');
  expect(() => api.register(plugin('x', { setup: () => 5 as never }))).toThrow(
    'must return a function or void',
  );
  api.register(
    plugin('y', {
      setup({ onDispose }) {
        for (const end of [cleaned, fail, cleaned]) onDispose(end);
        return undefined;
      },
    }),
  );
  expect(() => api.remove('y')).toThrow('Canvas plugin disposal failed: y');
  expect(cleaned).toHaveBeenCalledTimes(3);
  expect([errors, api.list()]).toEqual([['x setup', 'x setup', 'y dispose'], []]);
});
