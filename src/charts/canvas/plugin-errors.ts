import type { PluginError } from './contract';

/** Hands errors of foreign code on. Nobody asked for them: then each is reported once, not sixty times a second. */
export function createErrorReporter(
  onPluginError?: (event: PluginError) => void,
): (event: PluginError) => void {
  const reported = new Set<string>();
  return (event) => {
    if (onPluginError) {
      try {
        onPluginError(event);
      } catch {
        // Whoever listens must not stop the chart.
      }
      return;
    }
    const key = [event.pluginId, event.stage, String(event.error)].join('|');
    if (!reported.has(key)) reportError(event.error);
    reported.add(key);
  };
}
