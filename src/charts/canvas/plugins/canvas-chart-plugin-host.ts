import { validateNonEmptyId } from '../checks';
import type { PluginError } from '../contract';

type Dispose = () => void;
type PluginDependency = { id: string; version: string };

/** Something that is put on a chart as a whole and taken off it again. */
export interface CanvasChartPlugin<Context> {
  id: string;
  version: string;
  apiVersion: 1;
  /** Installed before it, in just that version. */
  dependencies?: readonly PluginDependency[];
  /** What it returns runs when the plug-in goes. */
  setup(context: Context & { onDispose(dispose: Dispose): void }): Dispose | undefined;
}

export interface PluginsApi<Context> {
  /** Returns its end. */
  register(plugin: CanvasChartPlugin<Context>): Dispose;
  remove(id: string): void;
  list(): { id: string; version: string; apiVersion: 1; dependencies: PluginDependency[] }[];
}

interface PluginHostOptions<Context> {
  isDestroyed(): boolean;
  reportError(error: PluginError): void;
  /** What a plug-in may use; `onDispose` takes back what it registers there. */
  createContext(pluginId: string, onDispose: (dispose: Dispose) => void): Context;
}

type Installed = { id: string; version: string; dependencies: PluginDependency[]; disposers: Dispose[] };

/** The plug-ins of a chart. None goes while another one needs it. */
export class CanvasChartPluginHost<Context> {
  readonly api: PluginsApi<Context> = Object.freeze<PluginsApi<Context>>({
    register: (plugin) => this.#register(plugin),
    remove: (id) => this.#remove(id),
    list: () =>
      [...this.#installed.values()].map(({ id, version, dependencies }) => ({
        id,
        version,
        apiVersion: 1,
        dependencies: structuredClone(dependencies),
      })),
  });
  readonly #options: PluginHostOptions<Context>;
  readonly #installed = new Map<string, Installed>();

  constructor(options: PluginHostOptions<Context>) {
    this.#options = options;
  }

  /** The last one first, so that none outlives what it needs. */
  destroy(): void {
    const all = [...this.#installed.values()].reverse();
    this.#installed.clear();
    for (const plugin of all) this.#dispose(plugin);
  }

  #register(plugin: CanvasChartPlugin<Context>): Dispose {
    this.#requireChart();
    const id = validateNonEmptyId(plugin.id, 'plugin id');
    const version = validateNonEmptyId(plugin.version, 'plugin version');
    if (plugin.apiVersion !== 1) {
      throw new RangeError(`Unsupported Canvas plugin API version: ${id}@${plugin.apiVersion}`);
    }
    if (typeof plugin.setup !== 'function') {
      throw new TypeError(`Canvas plugin setup must be a function: ${id}`);
    }
    if (this.#installed.has(id)) throw new RangeError(`Duplicate Canvas plugin: ${id}`);
    const dependencies = this.#checkDependencies(id, plugin.dependencies ?? []);
    const installed: Installed = { id, version, dependencies, disposers: [] };
    const onDispose = (dispose: Dispose) => {
      if (typeof dispose !== 'function') {
        throw new TypeError(`Canvas plugin disposer must be a function: ${id}`);
      }
      installed.disposers.push(dispose);
    };
    try {
      const end: unknown = plugin.setup({ ...this.#options.createContext(id, onDispose), onDispose });
      if (end !== undefined && typeof end !== 'function') {
        throw new TypeError(`Canvas plugin setup must return a function or void: ${id}`);
      }
      if (end) onDispose(end as Dispose);
    } catch (error) {
      this.#options.reportError({ pluginId: id, stage: 'setup', error });
      this.#dispose(installed);
      throw error;
    }
    this.#installed.set(id, installed);
    return () => {
      if (this.#installed.get(id) === installed) this.#remove(id);
    };
  }

  #remove(id: string): void {
    this.#requireChart();
    const plugin = this.#installed.get(validateNonEmptyId(id, 'plugin id'));
    if (!plugin) throw new RangeError(`Unknown Canvas plugin: ${id}`);
    for (const { id: dependentId, dependencies } of this.#installed.values()) {
      if (dependencies.some((dependency) => dependency.id === id)) {
        throw new Error(`Canvas plugin is required by ${dependentId}: ${id}`);
      }
    }
    this.#installed.delete(id);
    const errors = this.#dispose(plugin);
    if (errors.length > 0) throw new AggregateError(errors, `Canvas plugin disposal failed: ${id}`);
  }

  #requireChart(): void {
    if (this.#options.isDestroyed()) throw new Error('Canvas chart is destroyed');
  }

  #checkDependencies(pluginId: string, dependencies: readonly PluginDependency[]): PluginDependency[] {
    for (const { id, version } of dependencies) {
      validateNonEmptyId(id, 'plugin dependency id');
      validateNonEmptyId(version, 'plugin dependency version');
    }
    const seen = new Set<string>();
    for (const { id, version } of dependencies) {
      const installed = this.#installed.get(id);
      if (id === pluginId) throw new RangeError(`Canvas plugin cannot depend on itself: ${pluginId}`);
      if (seen.has(id)) throw new RangeError(`Duplicate Canvas plugin dependency: ${pluginId} -> ${id}`);
      seen.add(id);
      if (!installed) {
        throw new RangeError(`Missing Canvas plugin dependency: ${pluginId} -> ${id}@${version}`);
      }
      if (installed.version !== version) {
        throw new RangeError(
          `Canvas plugin dependency version mismatch: ${pluginId} requires ${id}@${version}, installed ${installed.version}`,
        );
      }
    }
    return dependencies.map(({ id, version }) => ({ id, version }));
  }

  /** All of them, whatever fails. */
  #dispose({ id, disposers }: Installed): unknown[] {
    const errors: unknown[] = [];
    for (const dispose of disposers.splice(0).reverse()) {
      try {
        dispose();
      } catch (error) {
        this.#options.reportError({ pluginId: id, stage: 'dispose', error });
        errors.push(error);
      }
    }
    return errors;
  }
}
