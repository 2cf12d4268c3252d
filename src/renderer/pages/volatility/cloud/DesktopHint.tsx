import {
  cloneElement,
  type HTMLAttributes,
  type ReactElement,
  type ReactNode,
  useRef,
  useState,
} from 'react';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

interface Props {
  hint: ReactNode;
  side?: 'right' | 'top';
  offset?: number;
  delay?: number;
  /** Has a position of its own, in which the tip finds its place. */
  children: ReactElement<HTMLAttributes<HTMLElement>>;
}

/** A tip for one of hundreds of labels: it is there only while the pointer rests on its own. */
export function DesktopHint({ hint, side = 'right', offset = 6, delay = 120, children }: Props) {
  const [isShown, setShown] = useState(false);
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  const tip = isShown && (
    <Tooltip open>
      <TooltipTrigger asChild>
        <span aria-hidden="true" className="pointer-events-none absolute inset-0" />
      </TooltipTrigger>
      <TooltipContent side={side} sideOffset={offset}>
        {hint}
      </TooltipContent>
    </Tooltip>
  );
  return cloneElement(
    children,
    {
      onPointerEnter: () => {
        rest.current = setTimeout(setShown, delay, true);
      },
      onPointerLeave: () => {
        clearTimeout(rest.current);
        setShown(false);
      },
    },
    children.props.children,
    tip,
  );
}
