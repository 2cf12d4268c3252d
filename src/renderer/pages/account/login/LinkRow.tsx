import { Children, Fragment, type ReactNode } from 'react';

/** The quiet links under a form, on one line. */
export function LinkRow({ children }: { children: ReactNode }) {
  return (
    <div className="flex items-center justify-center gap-2 text-muted-foreground">
      {Children.toArray(children).map((link, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the links never change their order
        <Fragment key={index}>
          {index > 0 && <span aria-hidden="true">·</span>}
          {link}
        </Fragment>
      ))}
    </div>
  );
}

export function TextLink({ onClick, children }: { onClick(): void; children: ReactNode }) {
  return (
    <button type="button" onClick={onClick} className="rounded-sm transition-colors hover:text-primary-ink">
      {children}
    </button>
  );
}
