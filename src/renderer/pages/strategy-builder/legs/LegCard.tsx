import type { ReactNode } from 'react';
import { Dialog, DialogContent, DialogDescription, DialogTitle } from '@/ui/Dialog';

interface Props {
  title: ReactNode;
  /** For screen readers. */
  description: string;
  onClose: () => void;
  children: ReactNode;
}

/** The card of one leg; the page stays in use behind it. */
export const LegCard = ({ title, description, onClose, children }: Props) => (
  <Dialog open modal={false} onOpenChange={(open) => !open && onClose()}>
    <DialogContent className="w-80 gap-3 text-xs">
      <DialogTitle className="pr-8 text-sm">{title}</DialogTitle>
      <DialogDescription className="sr-only">{description}</DialogDescription>
      {children}
    </DialogContent>
  </Dialog>
);
