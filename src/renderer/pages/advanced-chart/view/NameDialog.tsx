/*
 * A form in a dialog that asks for a name, tells when it would replace something, and hands the
 * result to its parent. It is used for layouts and templates alike, and stays open until the
 * parent unmounts it.
 */
import { useState } from 'react';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { Input } from '@/ui/Input';

interface Props {
  title: string;
  /** What is already called so is replaced. */
  taken: readonly string[];
  onSave: (name: string) => void;
  onClose: () => void;
}

/** Asks how something that is kept shall be called. */
export function NameDialog({ title, taken, onSave, onClose }: Props) {
  const [text, setText] = useState('');
  // Used for the check, the notice and the saving, so all agree: " A " counts as A, and blanks
  // alone count as empty. An empty name disables the submit button, which also stops the Enter key
  // from submitting the form.
  const name = text.trim();
  return (
    <Dialog open onOpenChange={(open) => !open && onClose()}>
      <DialogContent className="max-w-80" aria-describedby={undefined}>
        <form
          className="grid gap-4"
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and load the page anew.
            event.preventDefault();
            // Saves before closing and doesn't wait for a result.
            onSave(name);
            onClose();
          }}
        >
          <DialogHeader>
            <DialogTitle>{title}</DialogTitle>
          </DialogHeader>
          <Input
            autoFocus
            aria-label="名称"
            placeholder="名称"
            maxLength={40}
            value={text}
            onChange={(event) => setText(event.target.value)}
          />
          {taken.includes(name) && <p className="text-xs text-warning">将覆盖已有的“{name}”</p>}
          <DialogFooter>
            <Button type="submit" size="sm" disabled={name === ''}>
              保存
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  );
}
