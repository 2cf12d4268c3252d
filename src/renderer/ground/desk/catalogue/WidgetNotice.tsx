import type { ReactNode } from 'react';

/** Stands where a widget would show something. */
export const WidgetNotice = ({ children }: { children: ReactNode }) => (
  <div className="flex size-full flex-col items-center justify-center gap-2 overflow-auto p-3 text-center text-xs text-balance text-muted-foreground">
    {children}
  </div>
);
