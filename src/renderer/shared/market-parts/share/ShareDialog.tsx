import { XIcon } from 'lucide-react';
import { Dialog as DialogPrimitive } from 'radix-ui';
import { type MouseEvent, type ReactNode, useState } from 'react';
import { cn } from '@/ui/cn';
import { Dialog, DialogPortal, DialogTrigger } from '@/ui/Dialog';

interface Props {
  open?: boolean;
  defaultOpen?: boolean;
  onOpenChange?: (open: boolean) => void;
  trigger?: ReactNode;
  /** For assistive technology, like the description. */
  title: string;
  description?: string;
  className?: string;
  children: ReactNode;
}

const DISMISS = { 'data-share-dismiss': '' };

/** Darkens the window around a share card and what belongs to it. A click beside them closes it. */
export function ShareDialog({ open, defaultOpen = false, onOpenChange, trigger, title, ...props }: Props) {
  const [ownOpen, setOwnOpen] = useState(defaultOpen);
  const change = (next: boolean) => {
    setOwnOpen(next);
    onOpenChange?.(next);
  };
  const closeBeside = ({ target }: MouseEvent) => {
    if ((target as Element).hasAttribute('data-share-dismiss')) change(false);
  };
  return (
    <Dialog open={open ?? ownOpen} onOpenChange={change}>
      {trigger && <DialogTrigger asChild>{trigger}</DialogTrigger>}
      <DialogPortal>
        <DialogPrimitive.Overlay className="fixed inset-0 z-50 bg-(--share-shade) backdrop-blur-xs" />
        <DialogPrimitive.Content
          {...DISMISS}
          onClick={closeBeside}
          className="fixed inset-0 z-50 h-dvh outline-hidden [app-region:no-drag]"
        >
          <DialogPrimitive.Title className="sr-only">{title}</DialogPrimitive.Title>
          <DialogPrimitive.Description className="sr-only">
            {props.description ?? title}
          </DialogPrimitive.Description>
          <div
            {...DISMISS}
            className={cn(
              'flex size-full flex-col items-center justify-center gap-3 px-4 pt-15 pb-6',
              props.className,
            )}
          >
            {props.children}
          </div>
          <DialogPrimitive.Close
            aria-label="关闭"
            className="absolute top-4 right-4 grid size-9 place-items-center rounded-full bg-on-fill/12 text-on-fill hover:bg-on-fill/25"
          >
            <XIcon className="size-4.5" />
          </DialogPrimitive.Close>
        </DialogPrimitive.Content>
      </DialogPortal>
    </Dialog>
  );
}
