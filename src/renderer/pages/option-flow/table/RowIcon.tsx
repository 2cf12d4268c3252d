import { cn } from '@/ui/cn';

const SHAPES = {
  chart: 'M3 3v16a2 2 0 0 0 2 2h16M18 17V9M13 17V5M8 17v-3',
  up: 'M7 7h10v10M7 17 17 7',
  down: 'm7 7 10 10M17 7v10H7',
} as const;

interface Props {
  shape: keyof typeof SHAPES;
  label?: string;
  className?: string;
}

/** An icon of a single path: in a busy market hundreds of rows are drawn anew every second, each with two icons. */
export const RowIcon = ({ shape, label, className }: Props) => (
  <svg
    viewBox="0 0 24 24"
    role={label ? 'img' : undefined}
    aria-label={label}
    aria-hidden={!label}
    className={cn('fill-none stroke-current stroke-2', className)}
  >
    <path d={SHAPES[shape]} />
  </svg>
);
