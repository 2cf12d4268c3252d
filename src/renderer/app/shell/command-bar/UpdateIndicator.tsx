import { Download, RefreshCw } from 'lucide-react';
import { useEffect, useState } from 'react';
import {
  AlertDialog,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from '@/ui/AlertDialog';
import { Button } from '@/ui/Button';
import { Spinner } from '@/ui/Spinner';
import { useLatest } from '@/ui/use-latest';
import { useDesktopUpdater } from '../../updater/updater-client';
import { WaitingStopOrders } from '../window-close/WaitingStopOrders';
import { deriveDesktopUpdateChrome, updateButtonLabel } from './update-chrome';

/** Offers a new version, shows it coming, and asks before restarting into it. */
export function UpdateIndicator() {
  const updater = useDesktopUpdater();
  const { status, versionInfo, progress } = updater;
  const { forceUpdate, hasUpdate, shouldPromptRestart } = deriveDesktopUpdateChrome(updater);
  const [restartOpen, setRestartOpen] = useState(false);
  useEffect(() => setRestartOpen(shouldPromptRestart), [shouldPromptRestart]);
  const isAsking = useLatest(restartOpen);

  const act = async () => {
    if (status === 'downloaded') return setRestartOpen(!forceUpdate);
    if (status !== 'available' && status !== 'error') return;
    const result = await updater.checkUpdate();
    // The main process fetches a forced update by itself.
    if (result.status === 'available' && !result.forceUpdate) await updater.startDownload();
  };

  const Icon = { downloading: Spinner, downloaded: RefreshCw }[status as string] ?? Download;
  return (
    <>
      {hasUpdate && (
        <Button
          size="xs"
          variant="secondary"
          disabled={status === 'downloading' || (status === 'downloaded' && forceUpdate)}
          onClick={act}
        >
          <Icon />
          <span aria-live="polite">{updateButtonLabel(status, progress, forceUpdate)}</span>
        </Button>
      )}
      <AlertDialog open={restartOpen} onOpenChange={setRestartOpen}>
        <AlertDialogContent className="w-96">
          <AlertDialogHeader>
            <AlertDialogTitle>重启并安装更新</AlertDialogTitle>
            <AlertDialogDescription>
              {`新版本${versionInfo ? ` v${versionInfo.latestVersion}` : ''}已下载完成，是否立即重启Quorvane完成安装？`}
            </AlertDialogDescription>
            <WaitingStopOrders />
          </AlertDialogHeader>
          <AlertDialogFooter>
            <AlertDialogCancel>稍后重启Quorvane</AlertDialogCancel>
            <Button size="sm" onClick={() => void updater.installNow(() => isAsking.current)}>
              立即重启Quorvane
            </Button>
          </AlertDialogFooter>
        </AlertDialogContent>
      </AlertDialog>
    </>
  );
}
