import type { ReactNode } from 'react';

/** As many cards side by side as have room. */
export const CardGrid = ({ children }: { children: ReactNode }) => (
  <div className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,21rem),1fr))] gap-2.5 p-3">{children}</div>
);
