import { ChevronRightIcon } from 'lucide-react';
import { Fragment } from 'react';
import type { findBreadcrumbPath } from '../../ground/help/documents/doc-tree';

/** Where the entry stands in the tree. */
export function BreadcrumbNav({ path }: { path: ReturnType<typeof findBreadcrumbPath> }) {
  if (path.length === 0) return null;
  return (
    <nav aria-label="当前位置" className="flex min-w-0 items-center gap-1.5 text-muted-foreground">
      {path.map(({ id, title }, index) => (
        <Fragment key={id}>
          {index > 0 && <ChevronRightIcon aria-hidden="true" className="size-3 shrink-0" />}
          <span className="truncate last:font-semibold last:text-foreground">{title}</span>
        </Fragment>
      ))}
    </nav>
  );
}
