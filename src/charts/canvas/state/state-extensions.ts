import { validateNonEmptyId } from '../checks';
import type { CanvasChartState } from './chart-state';
import { cloneJsonValue, type JsonValue } from './json-value';

/** Data of a page or plug-in that are kept with a chart's state. */
export interface CanvasStateExtension {
  namespace: string;
  /** Of the format of its data. */
  version: number;
  exportState(): JsonValue;
  restoreState(data: JsonValue): void;
  /** Throws to refuse data. */
  validateState?(data: JsonValue): void;
}

export class StateExtensions {
  readonly #byNamespace = new Map<string, CanvasStateExtension>();

  /** Returns its end. */
  register(extension: CanvasStateExtension): () => void {
    const { namespace, version } = extension;
    validateNonEmptyId(namespace, 'extension namespace');
    if (!Number.isSafeInteger(version) || version < 1) {
      throw new RangeError(`Canvas state extension version must be a positive safe integer: ${namespace}`);
    }
    if (typeof extension.exportState !== 'function' || typeof extension.restoreState !== 'function') {
      throw new TypeError(`Canvas state extension must provide exportState and restoreState: ${namespace}`);
    }
    if (this.#byNamespace.has(namespace)) {
      throw new RangeError(`Duplicate Canvas state extension: ${namespace}`);
    }
    this.#byNamespace.set(namespace, extension);
    return () => {
      if (this.#byNamespace.get(namespace) === extension) this.#byNamespace.delete(namespace);
    };
  }

  export(): CanvasChartState['extensions'] {
    return [...this.#byNamespace.values()].map((extension) => ({
      version: extension.version,
      namespace: extension.namespace,
      data: cloneJsonValue(extension.exportState(), `extensions.${extension.namespace}.data`),
    }));
  }

  /** Checks all data; what it returns hands them out. */
  prepare(entries: CanvasChartState['extensions']): () => void {
    const prepared = entries.map(({ namespace, version, data }) => {
      const extension = this.#byNamespace.get(namespace);
      if (!extension) throw new RangeError(`Missing Canvas state extension: ${namespace}`);
      if (extension.version !== version) {
        throw new RangeError(`Canvas state extension version mismatch: ${namespace}@${version}`);
      }
      extension.validateState?.(data);
      return () => extension.restoreState(data);
    });
    return () => {
      for (const restore of prepared) restore();
    };
  }

  clear(): void {
    this.#byNamespace.clear();
  }
}
