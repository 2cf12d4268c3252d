import { cn } from '@/ui/cn';
import { PICTURES } from './pictures';

interface Props {
  /** In any case. */
  name: string;
  /** Of both sides. */
  size?: number | string;
  className?: string;
}

/** The picture of a widget type. It fills its box as far as its proportions allow. */
export function SvgPreview({ name, size = '100%', className }: Props) {
  const Drawing = PICTURES.get(name.toLowerCase());
  if (!Drawing) {
    return (
      <span
        aria-hidden="true"
        className={cn('block', className)}
        style={{ width: size, height: size, background: 'var(--preview-missing)' }}
      />
    );
  }
  return (
    <Drawing
      aria-hidden="true"
      width={size}
      height={size}
      preserveAspectRatio="xMidYMid meet"
      className={cn('text-foreground', size === '100%' && 'size-full', className)}
    />
  );
}
