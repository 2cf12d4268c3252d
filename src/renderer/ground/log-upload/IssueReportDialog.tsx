import { useEffect, useRef, useState } from 'react';
import { Button } from '@/ui/Button';
import { Dialog, DialogDescription, DialogFooter, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { PersistentDialogContent } from '@/ui/PersistentDialogContent';
import { Textarea } from '@/ui/Textarea';
import { useUploadLog } from './use-upload-log';

function DescriptionField() {
  const [missing, setMissing] = useState(false);
  return (
    <div className="grid gap-1.5">
      <Textarea
        name="description"
        aria-label="问题描述"
        rows={3}
        className="min-h-48"
        placeholder="请描述你遇到的问题，例如：点击下单按钮后页面无响应..."
        required
        aria-invalid={missing}
        onInvalid={(event) => {
          // In place of the browser's own bubble.
          event.preventDefault();
          event.currentTarget.focus();
          setMissing(true);
        }}
        onChange={() => setMissing(false)}
      />
      {missing && (
        <p role="status" className="text-destructive">
          请填写问题描述
        </p>
      )}
    </div>
  );
}

interface IssueReportDialogProps {
  open: boolean;
  onOpenChange(open: boolean): void;
}

/** Sends support what the user has to say of a problem, and the logs with it. */
export function IssueReportDialog({ open, onOpenChange }: IssueReportDialogProps) {
  // A report that is sent after the dialog was closed must not close it on the next one.
  const opening = useRef(0);
  const submitted = useRef(0);
  useEffect(() => {
    if (open) opening.current++;
  }, [open]);
  const { handleSubmit, isUploading } = useUploadLog(() => {
    if (submitted.current === opening.current) onOpenChange(false);
  });
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <PersistentDialogContent className="max-w-135">
        <DialogHeader>
          <DialogTitle>提交问题反馈</DialogTitle>
          <DialogDescription>
            系统将自动收集运行日志，帮助我们快速定位问题。请描述你遇到的具体情况：
          </DialogDescription>
        </DialogHeader>
        <form
          onSubmit={(event) => {
            if (!isUploading) submitted.current = opening.current;
            handleSubmit(event);
          }}
          className="grid gap-3"
        >
          <DescriptionField />
          <DialogFooter>
            <Button size="sm" variant="outline" onClick={() => onOpenChange(false)}>
              取消
            </Button>
            <Button size="sm" type="submit" disabled={isUploading}>
              {isUploading ? '提交中...' : '提交'}
            </Button>
          </DialogFooter>
        </form>
      </PersistentDialogContent>
    </Dialog>
  );
}
