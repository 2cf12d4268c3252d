import { basename, dirname } from 'node:path';
import type { FileFilter, SaveDialogOptions } from '../types';
import { type CommandResult, run, runPowerShell } from './run';

/** `path` is null when the user cancelled. */
export type SaveAnswer = { readonly path: string | null };

/** Asks with the system's own dialog; null when it has none. */
export async function askSavePath(options: Omit<SaveDialogOptions, 'owner'>): Promise<SaveAnswer | null> {
  const { title = '保存', defaultPath, filters = [] } = options;
  if (process.platform === 'darwin') return onMac(title, defaultPath);
  if (process.platform === 'win32') return onWindows(title, defaultPath, filters);
  return (await withZenity(title, defaultPath, filters)) ?? (await withKdialog(title, defaultPath, filters));
}

/** 0: a path was chosen; 1: cancelled; all else: the tool is missing or broken. */
function answerOf({ status, output }: CommandResult): SaveAnswer | null {
  const path = output.replace(/\r?\n$/, '');
  if (status === 0 && path) return { path };
  return status === 0 || status === 1 ? { path: null } : null;
}

const patterns = ({ extensions }: FileFilter) =>
  extensions.map((extension) => (extension === '*' ? '*' : `*.${extension}`));

async function withZenity(title: string, defaultPath: string, filters: readonly FileFilter[]) {
  const args = ['--file-selection', '--save', '--confirm-overwrite', `--title=${title}`];
  const kinds = filters.map((filter) => `--file-filter=${filter.name} | ${patterns(filter).join(' ')}`);
  return answerOf(await run('zenity', [...args, `--filename=${defaultPath}`, ...kinds]));
}

async function withKdialog(title: string, defaultPath: string, filters: readonly FileFilter[]) {
  const kinds = filters.map((filter) => `${filter.name} (${patterns(filter).join(' ')})`).join('\n');
  return answerOf(await run('kdialog', ['--title', title, '--getsavefilename', defaultPath, kinds]));
}

async function onMac(withPrompt: string, defaultPath: string): Promise<SaveAnswer | null> {
  const script = `function run([text]) {
    const { withPrompt, name, folder } = JSON.parse(text);
    const app = Application.currentApplication();
    app.includeStandardAdditions = true;
    app.activate();
    const place = folder === '.' ? {} : { defaultLocation: Path(folder) };
    try {
      return app.chooseFileName({ withPrompt, defaultName: name, ...place }).toString();
    } catch (error) {
      if (error.errorNumber === -128) return '';
      throw error;
    }
  }`;
  const values = { withPrompt, name: basename(defaultPath), folder: dirname(defaultPath) };
  const result = await run('osascript', ['-l', 'JavaScript', '-e', script, JSON.stringify(values)]);
  return result.status === 0 ? answerOf(result) : null;
}

async function onWindows(title: string, defaultPath: string, filters: readonly FileFilter[]) {
  const folder = dirname(defaultPath);
  const result = await runPowerShell(
    `Add-Type -AssemblyName System.Windows.Forms
    $dialog = New-Object Windows.Forms.SaveFileDialog -Property @{ Title = $in.title; FileName = $in.name; InitialDirectory = $in.folder; Filter = $in.filter; OverwritePrompt = $true }
    $owner = New-Object Windows.Forms.Form -Property @{ TopMost = $true }
    if ($dialog.ShowDialog($owner) -eq 'OK') { $dialog.FileName }`,
    {
      title,
      name: basename(defaultPath),
      folder: folder === '.' ? '' : folder,
      filter: filters.map((filter) => `${filter.name}|${patterns(filter).join(';')}`).join('|'),
    },
  );
  return result.status === 0 ? answerOf(result) : null;
}
