/*
 * Shows one teaching document in a dialog whose title stays in place while the text below it
 * scrolls. The caller holds both the open state and the document.
 */
import { Dialog, DialogContent, DialogTitle } from '@/ui/Dialog';
import type { DocContent } from './doc-tree';
import { TeachingContentRenderer } from './TeachingContentRenderer';

type TeachingContentPreviewDialogProps = {
  open: boolean;
  onOpenChange: (open: boolean) => void;
  /**
   * May be missing while `open` is true: the dialog then shows a general title and no body. The
   * scrolling part is mounted only once there is content to render.
   */
  content?: DocContent;
};

/** A teaching document above the page that the user is on. */
export function TeachingContentPreviewDialog(props: TeachingContentPreviewDialogProps) {
  const { open, onOpenChange, content } = props;
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        aria-describedby={undefined}
        className="flex max-h-[85%] flex-col gap-0 overflow-hidden p-0 sm:max-w-3xl"
      >
        <DialogTitle className="shrink-0 border-b py-3 pr-12 pl-5">
          {content?.title ?? '教学文档'}
        </DialogTitle>
        {content && (
          // biome-ignore lint/a11y/noNoninteractiveTabindex: the keys scroll what has the focus
          <div tabIndex={0} className="min-h-0 flex-1 overflow-y-auto rounded-b-lg p-5">
            <TeachingContentRenderer content={content} />
          </div>
        )}
      </DialogContent>
    </Dialog>
  );
}
