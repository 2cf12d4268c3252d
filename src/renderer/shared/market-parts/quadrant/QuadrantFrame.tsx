import { ArrowRightIcon, ArrowUpIcon } from 'lucide-react';
import type { ComponentProps, ReactNode } from 'react';
import { cn } from '@/ui/cn';
import { QuadrantBackground } from './QuadrantBackground';
import type { Gutter } from './quadrant-axis';

export type Corner = 'top-left' | 'top-right' | 'bottom-left' | 'bottom-right';

const CORNERS: Record<Corner, string> = {
  'top-left': 'top-2 left-2 text-left',
  'top-right': 'top-2 right-2 text-right',
  'bottom-left': 'bottom-2 left-2 text-left',
  'bottom-right': 'bottom-2 right-2 text-right',
};

interface Props {
  label: string;
  background: ComponentProps<typeof QuadrantBackground>['type'];
  gutter: Gutter;
  captions: readonly { corner: Corner; title: string; meaning?: string }[];
  /** Without colours, for small charts. */
  quiet?: boolean;
  vertical: string;
  horizontal: string;
  /** The chart; its plot comes to lie on the background. */
  children: ReactNode;
}

/** What stands behind and around the points of a quadrant chart. */
export const QuadrantFrame = (props: Props) => {
  const { top, right, bottom, left } = props.gutter;
  return (
    <figure aria-label={props.label} className="relative size-full">
      <div className="pointer-events-none absolute" style={{ top, right, bottom, left }}>
        <QuadrantBackground type={props.background} quiet={props.quiet}>
          {props.captions.map(({ corner, title, meaning }) => (
            <span
              key={corner}
              className={cn('absolute text-muted-foreground', CORNERS[corner], meaning && 'hidden sm:block')}
            >
              <span className="block font-semibold">{title}</span>
              {meaning && `（${meaning}）`}
            </span>
          ))}
          <span className="absolute top-0 left-1/2 ml-1.5 flex items-center text-2xs text-muted-foreground">
            {props.vertical}
            <ArrowUpIcon className="size-3" />
          </span>
          <span className="absolute top-1/2 right-0 mt-1.5 flex items-center text-2xs text-muted-foreground">
            {props.horizontal}
            <ArrowRightIcon className="size-3" />
          </span>
        </QuadrantBackground>
      </div>
      <div className="absolute inset-0">{props.children}</div>
    </figure>
  );
};
