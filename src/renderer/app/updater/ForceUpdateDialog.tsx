import type { ReactNode } from 'react';
import { getServiceSettings, type UpdateStatus } from '@/bridge';
import {
  AlertDialog,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from '@/ui/AlertDialog';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Progress } from '@/ui/Progress';
import { Spinner } from '@/ui/Spinner';
import { aboveModals } from '@/ui/surface';
import { openTarvikDownloadPage } from './open-download-page';
import { useDesktopUpdater } from './updater-client';

interface ForceUpdateDialogViewProps {
  productName: string;
  open: boolean;
  status: UpdateStatus;
  progress: number;
  latestVersion: string | undefined;
  errorMessage: string | null;
  onRetryDownload(): void;
  errorExtraActions?: ReactNode;
}

function describe({ status, latestVersion, errorMessage }: ForceUpdateDialogViewProps): string {
  if (status === 'error') return errorMessage || '更新下载失败，请重试。';
  if (status === 'downloaded') return '下载完成，正在重启并安装更新。';
  if (status !== 'downloading') return '此版本需要更新后才能继续使用，正在准备下载。';
  return `正在下载新版本${latestVersion ? ` v${latestVersion}` : ''}，请勿关闭应用。`;
}

function ForceUpdateDialogView(props: ForceUpdateDialogViewProps) {
  const { productName, open, status, onRetryDownload, errorExtraActions } = props;
  const percent = Math.min(100, Math.round(props.progress));
  return (
    <AlertDialog open={open}>
      <AlertDialogContent
        className={cn(aboveModals, 'w-96')}
        overlayClassName={aboveModals}
        onEscapeKeyDown={(event) => event.preventDefault()}
      >
        <AlertDialogHeader>
          <AlertDialogTitle>正在更新 {productName}</AlertDialogTitle>
          <AlertDialogDescription>{describe(props)}</AlertDialogDescription>
        </AlertDialogHeader>
        {status === 'downloading' && (
          <div className="grid gap-2">
            <Progress value={percent} />
            <div className="flex items-center justify-between text-muted-foreground">
              <span className="flex items-center gap-1.5">
                <Spinner />
                正在下载
              </span>
              {percent}%
            </div>
          </div>
        )}
        {status === 'error' && (
          <AlertDialogFooter>
            {errorExtraActions}
            <Button size="sm" onClick={onRetryDownload}>
              重试下载
            </Button>
          </AlertDialogFooter>
        )}
      </AlertDialogContent>
    </AlertDialog>
  );
}

/** Holds the window while a release that must be installed is on its way. */
export function ForceUpdateDialog() {
  const { status, progress, versionInfo, errorMessage, inUpdateWindow, startDownload } = useDesktopUpdater();
  return (
    <ForceUpdateDialogView
      productName="Quorvane Tarvik"
      open={versionInfo?.forceUpdate === true && inUpdateWindow && status !== 'idle'}
      status={status}
      progress={progress}
      latestVersion={versionInfo?.latestVersion}
      errorMessage={errorMessage}
      onRetryDownload={startDownload}
      errorExtraActions={
        getServiceSettings().downloadPageUrl && (
          <Button size="sm" variant="outline" onClick={openTarvikDownloadPage}>
            去官网下载
          </Button>
        )
      }
    />
  );
}
