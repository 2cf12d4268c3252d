/*
 * Asks for confirmation and reports the answer; the deleting itself is up to the caller. Whether
 * it is open follows from `tab` alone, so it stays on screen until the caller sets that to null in
 * onCancel.
 */
import {
  AlertDialog,
  AlertDialogAction,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from '@/ui/AlertDialog';
import type { TabSummary } from './tab-summaries';

interface Props {
  tab: TabSummary | null;
  /**
   * Called whenever the dialog wants to close, with no word about why, so it should do no more
   * than clear `tab`.
   */
  onCancel: () => void;
  onConfirm: (tabId: string) => void;
}

/** Asks before a desk that somebody has arranged is gone. */
export const CloseTabDialog = ({ tab, onCancel, onConfirm }: Props) => (
  <AlertDialog open={tab !== null} onOpenChange={(open) => !open && onCancel()}>
    <AlertDialogContent className="max-w-sm">
      <AlertDialogHeader>
        <AlertDialogTitle>{tab && `关闭“${tab.name}”？`}</AlertDialogTitle>
        <AlertDialogDescription>
          标签页和其中的组件将被删除，无法恢复。需要保留时，请先保存为模板。
        </AlertDialogDescription>
      </AlertDialogHeader>
      <AlertDialogFooter>
        <AlertDialogCancel>取消</AlertDialogCancel>
        <AlertDialogAction variant="destructive" onClick={() => tab && onConfirm(tab.id)}>
          关闭并删除
        </AlertDialogAction>
      </AlertDialogFooter>
    </AlertDialogContent>
  </AlertDialog>
);
