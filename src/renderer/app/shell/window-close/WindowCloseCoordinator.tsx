import { Power } from 'lucide-react';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import type { ElectronApi } from '@/bridge';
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
import { cn } from '@/ui/cn';
import { isComposing } from '@/ui/composition';
import { aboveModals } from '@/ui/surface';
import { finishSession } from '../../../ground/session/session-ending';
import { onCloseRequest } from './close-requests';

type QuitApi = Pick<
  ElectronApi,
  'onQuitRequested' | 'notifyQuitQuestionShown' | 'confirmQuit' | 'cancelQuit'
>;

interface WindowCloseCoordinatorProps {
  api: QuitApi | null;
  productName: string;
  /** What else ends with the app. */
  children?: ReactNode;
}

/** Puts the question before quitting and gives the main process its answer. */
export function WindowCloseCoordinator({ api, productName, children }: WindowCloseCoordinatorProps) {
  const [open, setOpen] = useState(false);
  const [requests, setRequests] = useState(0);
  const confirmButton = useRef<HTMLButtonElement>(null);
  const cancelButton = useRef<HTMLButtonElement>(null);
  const lastAnswer = useRef(false);

  useEffect(() => {
    const ask = () => setOpen(true);
    const stopLocal = onCloseRequest(ask);
    const stopMain = api?.onQuitRequested(() => {
      ask();
      setRequests((count) => count + 1);
    });
    return () => {
      stopLocal();
      stopMain?.();
    };
  }, [api]);
  // Comes after the dialog: an error that keeps it away keeps this word away, too.
  useEffect(() => {
    if (open && requests > 0) api?.notifyQuitQuestionShown();
  }, [api, open, requests]);

  const answer = async (quit: boolean) => {
    setOpen(false);
    lastAnswer.current = quit;
    if (quit) await finishSession();
    // That may take a while, and he may have been asked again and said no.
    if (quit && !lastAnswer.current) return;
    await (quit ? api?.confirmQuit() : api?.cancelQuit());
  };

  return (
    <AlertDialog open={open} onOpenChange={(next) => !next && void answer(false)}>
      <AlertDialogContent
        className={cn(aboveModals, 'w-96')}
        overlayClassName={aboveModals}
        onOpenAutoFocus={(event) => {
          event.preventDefault();
          confirmButton.current?.focus();
        }}
        onKeyDownCapture={(event) => {
          if (event.key !== 'Enter' || isComposing(event)) return;
          event.preventDefault();
          event.stopPropagation();
          // The key that pressed the window's close button may still be down.
          if (!event.repeat) void answer(event.target !== cancelButton.current);
        }}
      >
        <AlertDialogHeader className="flex items-start gap-3">
          <span className="flex size-9 shrink-0 items-center justify-center rounded-full bg-destructive-soft text-destructive">
            <Power className="size-4.5" />
          </span>
          <span className="grid gap-1">
            <AlertDialogTitle>确定要关闭程序？</AlertDialogTitle>
            <AlertDialogDescription>
              退出后将关闭 Quorvane {productName}。选择取消可继续留在当前窗口。
            </AlertDialogDescription>
            {children}
          </span>
        </AlertDialogHeader>
        <AlertDialogFooter>
          <AlertDialogCancel ref={cancelButton}>取消</AlertDialogCancel>
          {/* Not the dialog's own action button: that one closes the dialog too, which would count as a no. */}
          <Button ref={confirmButton} variant="destructive" size="sm" onClick={() => void answer(true)}>
            确定
          </Button>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  );
}
