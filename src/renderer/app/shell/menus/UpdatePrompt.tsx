import { DownloadIcon } from 'lucide-react';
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

type UpdatePromptProps = { open: boolean; onOpenChange: (open: boolean) => void; onDownload: () => void };

export function UpdatePrompt({ open, onOpenChange, onDownload }: UpdatePromptProps) {
  return (
    <AlertDialog open={open} onOpenChange={onOpenChange}>
      <AlertDialogContent className="w-96">
        <AlertDialogHeader>
          <AlertDialogTitle>发现新版本</AlertDialogTitle>
          <AlertDialogDescription>
            新版本已发布，点击下载后可在右上角查看进度，下载完成后再选择重启时间。
          </AlertDialogDescription>
        </AlertDialogHeader>
        <AlertDialogFooter>
          <AlertDialogCancel>稍后</AlertDialogCancel>
          <Button
            size="sm"
            onClick={() => {
              onOpenChange(false);
              onDownload();
            }}
          >
            <DownloadIcon />
            下载更新
          </Button>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  );
}
