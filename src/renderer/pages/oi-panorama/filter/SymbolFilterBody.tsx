import { AnimatePresence, LayoutGroup, motion } from 'motion/react';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { Checkbox } from '@/ui/Checkbox';
import type { OiSymbolRow } from '../data/frame-rows';
import { useOiFilterStore } from '../data/hidden-symbols';
import { useOiViewContext } from '../view-context';

const FADED = { opacity: 0, scale: 0.95 };
const MOTION = { duration: 0.2, ease: 'easeInOut', layout: { duration: 0.4, ease: 'easeInOut' } } as const;
const NO_MOTION = { duration: 0, layout: { duration: 0 } };

interface ColumnProps {
  title: string;
  emptyText: string;
  rows: readonly OiSymbolRow[];
  isShown: boolean;
}

function Column({ title, emptyText, rows, isShown }: ColumnProps) {
  const toggleSymbol = useOiFilterStore((state) => state.toggleSymbol);
  const isCalm = usePrefersReducedMotion();
  return (
    <motion.section layoutScroll className="min-h-0 overflow-y-auto p-2">
      <h3 className="px-1.5 pb-1.5 text-2xs text-muted-foreground">
        {title} {rows.length}
      </h3>
      {rows.length === 0 && <p className="px-1.5 py-3 text-muted-foreground">{emptyText}</p>}
      <ul>
        <AnimatePresence initial={false} mode="popLayout">
          {rows.map(({ symbol, nameCn }) => (
            <motion.li
              key={symbol}
              layout
              layoutId={symbol}
              initial={isCalm ? false : FADED}
              animate={{ opacity: 1, scale: 1 }}
              exit={isCalm ? undefined : FADED}
              transition={isCalm ? NO_MOTION : MOTION}
            >
              {/* biome-ignore lint/a11y/noLabelWithoutControl: the check box is its control */}
              <label className="flex h-7 cursor-pointer items-center gap-2 rounded-sm px-1.5 hover:bg-accent">
                <Checkbox
                  checked={isShown}
                  aria-label={`${isShown ? '关闭' : '显示'}${nameCn || symbol} ${symbol}`}
                  onCheckedChange={() => toggleSymbol(symbol)}
                />
                <span className="truncate">{nameCn || symbol}</span>
                <span className="ml-auto text-muted-foreground">{symbol.toUpperCase()}</span>
              </label>
            </motion.li>
          ))}
        </AnimatePresence>
      </ul>
    </motion.section>
  );
}

/** Shown products to the left, hidden ones to the right; a click takes one to the other side. */
export function SymbolFilterBody() {
  const { availableRows } = useOiViewContext();
  const hidden = useOiFilterStore((state) => state['close-symbol']);
  const isHidden = ({ symbol }: OiSymbolRow) => hidden.includes(symbol);
  return (
    <LayoutGroup>
      <div className="grid min-h-0 grid-cols-2 divide-x">
        <Column
          title="已选中"
          emptyText="暂无选中品种"
          rows={availableRows.filter((row) => !isHidden(row))}
          isShown
        />
        <Column
          title="已关闭"
          emptyText="暂无关闭品种"
          rows={availableRows.filter(isHidden)}
          isShown={false}
        />
      </div>
    </LayoutGroup>
  );
}
