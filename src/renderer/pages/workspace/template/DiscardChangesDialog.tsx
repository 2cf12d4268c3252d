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
  open: boolean;
  onStay: () => void;
  onDiscard: () => void;
}

export const DiscardChangesDialog = ({ open, onStay, onDiscard }: Props) => (
  <AlertDialog open={open} onOpenChange={onStay}>
    <AlertDialogContent className="max-w-xs">
      <AlertDialogHeader>
        <AlertDialogTitle>放弃未保存的修改？</AlertDialogTitle>
        <AlertDialogDescription>关闭后，本次编辑的布局调整不会保存。</AlertDialogDescription>
      </AlertDialogHeader>
      <AlertDialogFooter>
        <AlertDialogCancel>继续编辑</AlertDialogCancel>
        <AlertDialogAction variant="destructive" onClick={onDiscard}>
          放弃并关闭
        </AlertDialogAction>
      </AlertDialogFooter>
    </AlertDialogContent>
  </AlertDialog>
);
