/*
 * A confirmation that is open as long as it is mounted and leaves both the deleting and the
 * unmounting to its parent.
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

interface Props {
  /**
   * Stands in the title only; the parent knows which layout is meant by its id.
   */
  name: string;
  /**
   * Runs on the red button alone. Closing is reported separately through onClose, so this needn't
   * take the dialog away.
   */
  onDelete: () => void;
  onClose: () => void;
}

/** Asks before a layout is gone, and with it what was drawn on every contract. */
export const DeleteLayoutDialog = ({ name, onDelete, onClose }: Props) => (
  <AlertDialog open onOpenChange={(open) => !open && onClose()}>
    <AlertDialogContent className="max-w-xs">
      <AlertDialogHeader>
        <AlertDialogTitle>删除「{name}」布局？</AlertDialogTitle>
        <AlertDialogDescription>其中各合约上的绘图也将删除，无法恢复。</AlertDialogDescription>
      </AlertDialogHeader>
      <AlertDialogFooter>
        <AlertDialogCancel>取消</AlertDialogCancel>
        <AlertDialogAction variant="destructive" onClick={onDelete}>
          删除
        </AlertDialogAction>
      </AlertDialogFooter>
    </AlertDialogContent>
  </AlertDialog>
);
