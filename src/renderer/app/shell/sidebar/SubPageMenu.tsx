import { motion } from 'motion/react';
import { cn } from '@/ui/cn';
import { findBestMatchingChildPath, type ProductPage } from '../../../ground/navigation/product-pages';

/** The hues repeat by position; the fixed lightness keeps the white icons legible in every theme. */
const CHILD_ICON_BG = ['--chart-1', '--chart-5', '--chart-3', '--chart-4', '--chart-2'].map(
  (hue) => `oklch(from var(${hue}) 0.55 c h)`,
);

interface SubPageMenuProps {
  page: ProductPage;
  pathname: string;
  onSelect(path: string): void;
  onPointerEnter(): void;
  onPointerLeave(): void;
}

export function SubPageMenu({ page, pathname, onSelect, onPointerEnter, onPointerLeave }: SubPageMenuProps) {
  const currentPath = findBestMatchingChildPath(page.children, pathname);
  return (
    <motion.div
      className="absolute top-0 left-[calc(100%+12px)] z-40 w-64 rounded-lg border border-input bg-popover p-1.5 shadow-float"
      initial={{ opacity: 0, x: -6, scale: 0.97 }}
      animate={{ opacity: 1, x: 0, scale: 1 }}
      exit={{ opacity: 0, x: -4, scale: 0.97 }}
      transition={{ duration: 0.18, ease: [0.25, 0.46, 0.45, 0.94] }}
      style={{ originX: 0, originY: 0 }}
      onPointerEnter={onPointerEnter}
      onPointerLeave={onPointerLeave}
    >
      <span className="absolute top-3.5 -left-1.25 size-2.5 rotate-45 border-b border-l border-input bg-popover" />
      <p className="px-2 pt-1 pb-1.5 text-2xs text-muted-foreground">{page.label}</p>
      {page.children?.map((child, index) => (
        <motion.button
          key={child.path}
          type="button"
          aria-current={child.path === currentPath ? 'page' : undefined}
          className={cn(
            'flex w-full items-center gap-2.5 rounded-md px-2 py-1.5 text-left text-sm transition-colors hover:bg-accent',
            child.path === currentPath && 'bg-accent',
          )}
          initial={{ opacity: 0, x: -4 }}
          animate={{ opacity: 1, x: 0 }}
          transition={{ duration: 0.16, delay: index * 0.04 }}
          onClick={() => onSelect(child.path)}
        >
          <span
            className="flex size-8 shrink-0 items-center justify-center rounded-full text-on-fill"
            style={{ background: CHILD_ICON_BG[index % CHILD_ICON_BG.length] }}
          >
            <child.icon size={16} />
          </span>
          {child.label}
        </motion.button>
      ))}
    </motion.div>
  );
}
