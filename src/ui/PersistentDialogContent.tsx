import type { ComponentProps } from 'react';
import { DialogContent } from './Dialog';

const stay = (event: Event) => event.preventDefault();

/** A dialog that a slip of the pointer must not close, for what was typed in it would be lost. */
export function PersistentDialogContent(props: ComponentProps<typeof DialogContent>) {
  return <DialogContent onPointerDownOutside={stay} onInteractOutside={stay} {...props} />;
}
