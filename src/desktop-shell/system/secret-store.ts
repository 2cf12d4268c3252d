import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { run, runPowerShell } from './run';

/** One text that the system gives out to this user alone. */
export interface SecretStore {
  /** Null when there is none yet. Fails when the store is not to be had. */
  read(): Promise<string | null>;
  write(secret: string): Promise<void>;
}

/** Long enough for the user to unlock the keychain. */
const UNLOCK_TIME_MS = 120_000;

/** The login keychain of the system that the app runs on. */
export function systemSecretStore(appId: string, userData: string): SecretStore {
  if (process.platform === 'darwin') return macKeychain(appId);
  if (process.platform === 'win32') return windowsProtectedFile(join(userData, 'secure-storage.key'));
  return linuxSecretService(appId);
}

const NO_SERVICE = 'The secret service is not available';

function linuxSecretService(appId: string): SecretStore {
  const attributes = ['application', appId, 'purpose', 'secure-storage'];
  const tool = (args: string[], input?: string) =>
    run('secret-tool', [...args, ...attributes], { input, timeoutMs: UNLOCK_TIME_MS });
  return {
    async read() {
      const { status, output } = await tool(['lookup']);
      if (status === 0) return output;
      // The user has not unlocked it, or there is no such tool: asked once more, it would take as long again.
      if (status < 0) throw new Error(NO_SERVICE);
      // "Not found" and "no such service" end alike; only a working service can search.
      const search = await run('secret-tool', ['search', '--unlock', ...attributes], {
        timeoutMs: UNLOCK_TIME_MS,
      });
      if (search.status !== 0) throw new Error(NO_SERVICE);
      return null;
    },
    async write(secret) {
      const { status } = await tool(['store', `--label=${appId}`], secret);
      if (status !== 0) throw new Error('The secret service did not store the key');
    },
  };
}

function macKeychain(appId: string): SecretStore {
  const entry = ['-a', 'secure-storage', '-s', appId];
  return {
    async read() {
      const { status, output } = await run('security', ['find-generic-password', ...entry, '-w'], {
        timeoutMs: UNLOCK_TIME_MS,
      });
      if (status === 0) return output.trim();
      const notFound = 44;
      if (status === notFound) return null;
      throw new Error('The keychain is not available');
    },
    async write(secret) {
      // Interactive mode takes the command from its input, where no process list shows the secret.
      const command = `add-generic-password -U ${entry.join(' ')} -w ${secret}\n`;
      const { status } = await run('security', ['-i'], { input: command, timeoutMs: UNLOCK_TIME_MS });
      if (status !== 0) throw new Error('The keychain did not store the key');
    },
  };
}

/** Windows has no store of texts for this, but seals bytes so that only this user can open them. */
function windowsProtectedFile(path: string): SecretStore {
  /** Null when the system refuses. */
  const protect = async (action: 'Protect' | 'Unprotect', base64: string) => {
    const { status, output } = await runPowerShell(
      `Add-Type -AssemblyName System.Security; [Convert]::ToBase64String([Security.Cryptography.ProtectedData]::${action}([Convert]::FromBase64String($in.value), $null, 'CurrentUser'))`,
      { value: base64 },
    );
    if (status < 0) throw new Error('PowerShell could not be run');
    return status === 0 && output.trim() ? output.trim() : null;
  };
  return {
    async read() {
      let sealed: string;
      try {
        sealed = readFileSync(path, 'utf8');
      } catch {
        return null;
      }
      // After a reset of the user's password, or on another machine, it stays shut for good: a new one is made.
      const opened = await protect('Unprotect', sealed);
      return opened === null ? null : Buffer.from(opened, 'base64').toString('utf8');
    },
    async write(secret) {
      const sealed = await protect('Protect', Buffer.from(secret).toString('base64'));
      if (sealed === null) throw new Error('Windows data protection is not available');
      writeFileSync(path, sealed, { mode: 0o600 });
    },
  };
}
