import type { DesktopShell } from '@/desktop-shell';
import { writeMainLog } from '../log/main-log';
import { keepDamagedFile, replaceFile } from './files';

/**
 * Puts a damaged file aside, and what is sound of it in its place. `lost` tells the user what was in it and what
 * to do about it.
 */
export type ReportLoss = (path: string, lost: string, sound?: string) => void;

interface Loss {
  readonly lost: string;
  readonly kept: string;
}

export type LossReport = ReturnType<typeof createLossReport>;

/** Tells the user what damaged files took along, as soon as there is a window to look at. */
export function createLossReport({ showMessageBox }: Pick<DesktopShell['dialogs'], 'showMessageBox'>) {
  let untold: Loss[] = [];
  let isReady = false;

  async function tell(): Promise<void> {
    if (!isReady || untold.length === 0) return;
    const losses = untold;
    untold = [];
    await showMessageBox({
      type: 'warning',
      title: '部分本地数据已损坏',
      message: losses.map(({ lost }) => lost).join('\n'),
      detail: ['损坏的文件已保留：', ...losses.map(({ kept }) => kept)].join('\n'),
    }).catch((error: unknown) => writeMainLog('error', 'A loss of data could not be shown', error));
  }

  const report: ReportLoss = (path, lost, sound) => {
    const kept = keepDamagedFile(path);
    writeMainLog('error', `${lost} (${kept})`);
    try {
      if (sound !== undefined && kept !== path) replaceFile(path, sound);
    } catch (error) {
      writeMainLog('warn', 'The rest of a damaged file holds for this run only', error);
    }
    untold.push({ lost, kept });
    void tell();
  };
  return {
    report,
    start(): void {
      isReady = true;
      void tell();
    },
  };
}
