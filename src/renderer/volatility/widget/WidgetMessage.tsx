import type { ReactNode } from 'react';

/** Stands where a widget's content would be. */
export const WidgetMessage = ({ children }: { children: ReactNode }) => (
  <div className="flex size-full flex-col items-center justify-center gap-2 p-3 text-center text-muted-foreground">
    {children}
  </div>
);
