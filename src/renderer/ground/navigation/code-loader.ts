/** Fetches the code of a part of the interface once. */
export interface CodeLoader<Module> {
  (): Promise<Module>;
  /** What has been fetched, without a wait; undefined before that. */
  readonly fetched: () => Module | undefined;
}

export function createCodeLoader<Module>(load: () => Promise<Module>): CodeLoader<Module> {
  let module: Module | undefined;
  return Object.assign(
    async () => {
      module ??= await load();
      return module;
    },
    { fetched: () => module },
  );
}
