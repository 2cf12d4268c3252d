import { useState } from 'react';
import { toast } from '@/components/toast/toast';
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
import { copyTextToClipboard } from '../access/copy-text';
import type { useApiKey } from './use-api-key';

const TOAST_MS = 2_000;

async function copyKey(key: string): Promise<void> {
  if (await copyTextToClipboard(key)) {
    toast('API Key 已复制', { description: '内容已复制到剪贴板', duration: TOAST_MS });
  } else toast.error('复制 API Key 失败', { description: '无法复制内容', duration: TOAST_MS });
}

/** Shows the key, and makes another one. */
export function KeyCard({ apiKey }: { apiKey: ReturnType<typeof useApiKey> }) {
  const { key, status, isSubmitting, isUnknown, generate, replace } = apiKey;
  const [isAsking, setIsAsking] = useState(false);
  // The question has been answered, and the card says how it goes on.
  if (isUnknown && isAsking) setIsAsking(false);
  const isEligible = status.data?.eligible ?? false;
  return (
    <section className="flex flex-col gap-3 rounded-lg border bg-card p-4">
      <h2 className="text-sm font-semibold">API Key</h2>
      <div className="flex flex-wrap items-center gap-2">
        <code className="min-w-0 flex-1 rounded-md bg-muted px-3 py-2 font-mono text-xs wrap-anywhere">
          {isUnknown ? '结果未知，正在确认当前 Key' : (key ?? '尚未生成 API Key')}
        </code>
        {key ? (
          <>
            <Button variant="outline" size="sm" disabled={isSubmitting} onClick={() => copyKey(key)}>
              复制
            </Button>
            <Button variant="outline" size="sm" disabled={isSubmitting} onClick={() => setIsAsking(true)}>
              刷新 Key
            </Button>
          </>
        ) : (
          <Button size="sm" disabled={isSubmitting || !isEligible} onClick={() => generate('manual')}>
            生成 API Key
          </Button>
        )}
      </div>
      <p className="text-xs text-muted-foreground">
        {isEligible
          ? '放在请求的 Authorization header 中使用；不要写进 URL，也不要分享给他人。'
          : '当前账号暂无 Public API 权限。'}
      </p>
      <AlertDialog open={isAsking} onOpenChange={setIsAsking}>
        <AlertDialogContent className="console-accent">
          <AlertDialogHeader>
            <AlertDialogTitle>刷新 API Key？</AlertDialogTitle>
            <AlertDialogDescription>
              旧 Key 会立即失效，使用它的程序和实时订阅都会中断，直到换上新 Key。
            </AlertDialogDescription>
          </AlertDialogHeader>
          <AlertDialogFooter>
            <AlertDialogCancel disabled={isSubmitting}>取消</AlertDialogCancel>
            <Button
              size="sm"
              disabled={isSubmitting}
              onClick={async () => {
                if (await replace()) setIsAsking(false);
              }}
            >
              {isSubmitting ? '刷新中…' : '刷新 Key'}
            </Button>
          </AlertDialogFooter>
        </AlertDialogContent>
      </AlertDialog>
    </section>
  );
}
