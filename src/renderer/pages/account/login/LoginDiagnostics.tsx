import { CloudUpload } from 'lucide-react';
import { memo, useState } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/ui/Dialog';
import { Spinner } from '@/ui/Spinner';
import { useUploadLog } from '../../../ground/log-upload/use-upload-log';
import { hasOwnCloseButton } from './has-own-close-button';

/** Lets a user who cannot sign in send the logs to support. */
export const LoginDiagnostics = memo(({ account }: { account: string }) => {
  const [open, setOpen] = useState(false);
  const { upload, isUploading } = useUploadLog(() => setOpen(false));
  const tip = isUploading ? '正在上传日志' : '上传日志';

  return (
    <Dialog open={open} onOpenChange={setOpen}>
      <button
        type="button"
        aria-label="上传日志"
        title={tip}
        disabled={isUploading}
        onClick={() => setOpen(true)}
        className={cn(
          'absolute top-0 z-10 flex h-9 w-10 items-center justify-center text-muted-foreground transition-colors [app-region:no-drag] hover:text-foreground',
          hasOwnCloseButton() ? 'right-11' : 'right-0',
        )}
      >
        {isUploading ? <Spinner /> : <CloudUpload className="size-4" />}
      </button>
      <DialogContent className="max-w-90">
        <DialogHeader>
          <DialogTitle>上传日志</DialogTitle>
          <DialogDescription>系统将收集并上传本机运行日志，用于排查登录或连接问题。</DialogDescription>
        </DialogHeader>
        <DialogFooter>
          <Button size="sm" variant="outline" disabled={isUploading} onClick={() => setOpen(false)}>
            取消
          </Button>
          <Button
            size="sm"
            disabled={isUploading}
            onClick={() => upload({ account: account || undefined, source: 'login' })}
          >
            {isUploading ? '上传中...' : '确认上传'}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
});
