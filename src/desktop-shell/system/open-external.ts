import { run } from './run';

/** Hands a web address to the user's default browser, a mail address to his mail program. */
export async function openExternal(url: string): Promise<void> {
  const address = new URL(url);
  if (!['https:', 'http:', 'mailto:'].includes(address.protocol)) {
    throw new Error(`Only web and mail addresses can be opened, not "${address.protocol}".`);
  }
  const [command, ...args] = opener(address.href);
  const { status } = await run(command, args, { timeoutMs: 20_000 });
  if (status !== 0) throw new Error('There is no program that takes the address.');
}

function opener(address: string): [string, ...string[]] {
  if (process.platform === 'darwin') return ['open', address];
  // Not `start`: that one would read "&" and "%" in the address as its own.
  if (process.platform === 'win32') return ['rundll32.exe', 'url.dll,FileProtocolHandler', address];
  return ['xdg-open', address];
}
