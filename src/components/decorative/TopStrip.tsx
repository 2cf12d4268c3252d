import { cn } from '@/ui/cn';
import './top-strip.css';

interface Props {
  title: string;
  /** Stays in view while the page scrolls below it. */
  sticky?: boolean;
}

/** One line that says which research a page shows. */
export const TopStrip = ({ title, sticky = true }: Props) => (
  <header
    className={cn(
      'isolate flex h-10 w-full shrink-0 items-center justify-center overflow-hidden border-b bg-card px-4',
      sticky ? 'sticky top-0 z-20' : 'relative',
    )}
  >
    <span aria-hidden="true" className="top-strip-veil top-strip-veil-back -z-10" />
    <span aria-hidden="true" className="top-strip-veil -z-10" />
    <span title={title} className="truncate text-sm font-medium">
      {title}
    </span>
  </header>
);
