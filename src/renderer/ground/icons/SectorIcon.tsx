import { cn } from '@/ui/cn';
import { getSectorIconSrc } from './sector-icons';

type SectorIconProps = { sector: string | null | undefined; size?: number; alt?: string; className?: string };

/** The picture of a product's sector; nothing for a sector without one. */
export function SectorIcon({ sector, size = 16, alt = sector ?? '', className }: SectorIconProps) {
  const source = getSectorIconSrc(sector);
  if (!source) return null;
  return <img src={source} alt={alt} width={size} height={size} className={cn('shrink-0', className)} />;
}
