import type { PluginError } from '../contract';

/** To whoever wants to know. Otherwise into the log, once: a layer that fails does so in every frame. */
export function createPluginErrorReporter(
  onPluginError?: (event: PluginError) => void,
): (event: PluginError) => void {
  const logged = new Set<string>();
  return (event) => {
    if (onPluginError) {
      try {
        onPluginError(event);
      } catch {
        // Its own failure must not stop the frame either.
      }
      return;
    }
    const key = [event.pluginId, event.stage, event.error].join();
    if (logged.has(key)) return;
    logged.add(key);
    reportError(event.error);
  };
}
