import { randomUUID } from 'node:crypto';
import { writeMainLog } from '../log/main-log';
import type { SettingsStore } from '../storage/settings-store';

/** Tells this installation from others; made once. */
export function resolveDeviceId(settings: SettingsStore): string {
  const stored = settings.readDeviceId();
  if (stored) return stored;
  const id = randomUUID();
  try {
    settings.writeDeviceId(id);
  } catch (error) {
    writeMainLog('error', 'Failed to store the device id', error);
  }
  return id;
}
