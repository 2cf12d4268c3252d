import { spawn } from 'node:child_process';

export interface CommandResult {
  /** -1: the command could not be started, or took too long. */
  readonly status: number;
  readonly output: string;
}

/** Runs one of the system's own tools without a shell. Secrets go in by `input`, never as an argument. */
export function run(
  command: string,
  args: readonly string[],
  options: { readonly input?: string; readonly timeoutMs?: number } = {},
): Promise<CommandResult> {
  return new Promise((resolve) => {
    const child = spawn(command, args, {
      stdio: ['pipe', 'pipe', 'ignore'],
      timeout: options.timeoutMs,
      windowsHide: true,
    });
    const chunks: Buffer[] = [];
    child.stdout.on('data', (chunk: Buffer) => chunks.push(chunk));
    child.stdin.on('error', () => {});
    child.once('error', () => resolve({ status: -1, output: '' }));
    child.once('close', (code) =>
      resolve({ status: code ?? -1, output: Buffer.concat(chunks).toString('utf8') }),
    );
    child.stdin.end(options.input ?? '');
  });
}

/** PowerShell with its script on the command line and the values it works on as JSON in `$in`. */
export function runPowerShell(script: string, values: object = {}): Promise<CommandResult> {
  const start = [
    '[Console]::InputEncoding = [Console]::OutputEncoding = [Text.UTF8Encoding]::new($false)',
    '$in = [Console]::In.ReadToEnd() | ConvertFrom-Json',
    script,
  ].join('\n');
  const encoded = Buffer.from(start, 'utf16le').toString('base64');
  return run('powershell.exe', ['-NoProfile', '-NonInteractive', '-STA', '-EncodedCommand', encoded], {
    input: JSON.stringify(values),
  });
}
