import { ListFilterIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Dialog, DialogContent, DialogTitle, DialogTrigger } from '@/ui/Dialog';

interface Props {
  children: ReactNode;
  trigger?: ReactNode;
  title?: string;
  /** Unless given, the dialog opens and closes by itself. */
  open?: boolean;
  onOpenChange?: (open: boolean) => void;
  contentClassName?: string;
}

/** Nearly as large as the window: for a choice that needs room. */
export const FilterDialog = ({ children, trigger, title = '筛选', contentClassName, ...state }: Props) => (
  <Dialog {...state}>
    <DialogTrigger asChild>
      {trigger ?? (
        <Button variant="outline" size="icon-sm" aria-label={title}>
          <ListFilterIcon />
        </Button>
      )}
    </DialogTrigger>
    <DialogContent
      aria-describedby={undefined}
      className={cn('h-[75%] w-[95%] max-w-5xl content-start', contentClassName)}
    >
      <DialogTitle className="sr-only">{title}</DialogTitle>
      {children}
    </DialogContent>
  </Dialog>
);
