/*
 * Draws one of a fixed set of icons by its kind, hidden from screen readers, so a control that
 * shows nothing else needs a label of its own.
 */
import { ArrowRight, CircleQuestionMark, Grid3x3, LayoutGrid, Search } from 'lucide-react';
import { cn } from '@/ui/cn';

const ICONS = {
  cloud: LayoutGrid,
  matrix: Grid3x3,
  help: CircleQuestionMark,
  search: Search,
  arrow: ArrowRight,
} as const;

interface Props {
  kind: keyof typeof ICONS;
  className?: string;
}

export function SpreadIcon({ kind, className }: Props) {
  const Icon = ICONS[kind];
  return <Icon aria-hidden="true" strokeWidth={1.5} className={cn('size-4', className)} />;
}
