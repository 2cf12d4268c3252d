import { join } from 'node:path';
import { isRecord } from '@/shared-core/records';
import { getTarvikDataPaths } from '../storage/data-paths';
import { isText, readJsonFile, replaceFile } from '../storage/files';
import { writeMainLog } from './main-log';
import { mainObservabilitySessionId } from './observability-id';

/** Tells the next start whether this run came to a proper end. */

let startedAt: string | undefined;

const sessionFile = () => join(getTarvikDataPaths().userDataDir, 'observability-session.json');

export function writeCurrentObservabilitySession(cleanShutdownAt?: string): void {
  startedAt ??= new Date().toISOString();
  const session = { sessionId: mainObservabilitySessionId, startedAt, cleanShutdownAt };
  try {
    replaceFile(sessionFile(), JSON.stringify(session, null, 2));
  } catch (error) {
    writeMainLog('warn', 'Failed to write observability session marker', error);
  }
}

export function installMainCrashRecoveryMarker(): void {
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
}
