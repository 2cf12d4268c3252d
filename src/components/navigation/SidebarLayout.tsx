/*
 * Fills the screen height with a card in which the sidebar keeps its own width and the content
 * takes the rest.
 */
import type { ReactNode } from 'react';
import { cn } from '@/ui/cn';

type SidebarLayoutProps = {
  sidebar: ReactNode;
  children: ReactNode;
  /** The greatest width of both columns together. */
  maxWidth?: string | number;
  /**
   * Goes to the outer frame, not to the card that maxWidth limits.
   */
  className?: string;
  sidebarClassName?: string;
  contentClassName?: string;
};

/** A column of navigation beside its scrolling content. */
export function SidebarLayout({
  sidebar,
  children,
  maxWidth = '72rem',
  className,
  sidebarClassName,
  contentClassName,
}: SidebarLayoutProps) {
  // Only the innermost box scrolls, so the sidebar stays put; min-w-0 lets the content column get
  // narrower than wide children.
  return (
    <div className={cn('flex h-screen w-full lg:justify-center lg:p-4', className)}>
      <div
        className="flex min-h-0 w-full overflow-hidden rounded-xl border bg-card/90 shadow-float backdrop-blur"
        style={{ maxWidth }}
      >
        <div className={cn('shrink-0', sidebarClassName)}>{sidebar}</div>
        <main className="min-w-0 flex-1 overflow-hidden">
          <div className={cn('h-full overflow-x-hidden overflow-y-auto', contentClassName)}>{children}</div>
        </main>
      </div>
    </div>
  );
}
