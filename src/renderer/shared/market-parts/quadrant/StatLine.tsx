import { Children, Fragment, type ReactNode } from 'react';
import { SidewaysRow } from '@/components/navigation/SidewaysRow';

const Rule = () => <span aria-hidden="true" className="h-3 w-px shrink-0 bg-border" />;

/** Figures of the whole market in one line, with rules between them. */
export const StatLine = ({ children }: { children: ReactNode }) => (
  <SidewaysRow className="min-w-0 items-center gap-2.5 whitespace-nowrap">
    {Children.toArray(children).map((figure, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the figures keep their places
      <Fragment key={index}>
        {index > 0 && <Rule />}
        {figure}
      </Fragment>
    ))}
  </SidewaysRow>
);
