import { join } from 'node:path';
import { isRecord } from '@/shared-core/records';
import { getTarvikDataPaths } from '../storage/data-paths';
import { isText, readJsonFile, replaceFile } from '../storage/files';
import { writeMainLog } from './main-log';
import { mainObservabilitySessionId } from './observability-id';

/** Tells the next start whether this run came to a proper end. */

export interface SessionEnd {
  readonly cleanShutdownAt?: string;
  /** The run starts again because its browser has died; so many stop orders were watched until then. */
  readonly browserLost?: { readonly watchedStops: number };
}

let startedAt: string | undefined;

const sessionFile = () => join(getTarvikDataPaths().userDataDir, 'observability-session.json');

export function writeCurrentObservabilitySession(end: SessionEnd = {}): void {
  startedAt ??= new Date().toISOString();
  const session = { sessionId: mainObservabilitySessionId, startedAt, ...end };
  try {
    replaceFile(sessionFile(), JSON.stringify(session, null, 2));
  } catch (error) {
    writeMainLog('warn', 'Failed to write observability session marker', error);
  }
}

/** Yields how the run before has ended. */
export function installMainCrashRecoveryMarker(): SessionEnd {
  const previous = readJsonFile(sessionFile());
  if (isRecord(previous) && !previous.cleanShutdownAt) {
    writeMainLog(
      'error',
      'Previous session exited uncleanly',
      {
        ...(isText(previous.sessionId) && { previous_session_id: previous.sessionId }),
        ...(isText(previous.startedAt) && { previous_started_at: previous.startedAt }),
        category: 'previous_session_unclean_exit',
      },
      { echoConsole: false },
    );
  }
  writeCurrentObservabilitySession();
  return isRecord(previous) ? (previous as SessionEnd) : {};
}
