import { PillTabs } from '@/components/navigation/PillTabs';
import type { TermShape } from './future-products';

export type ShapeFilter = 'all' | TermShape;

interface Props {
  value: ShapeFilter;
  counts: Readonly<Record<TermShape, number>>;
  onChange: (value: ShapeFilter) => void;
}

const STRUCTURE_FILTERS = [
  { key: 'contango', label: 'Contango结构', color: 'var(--zent-green)' },
  { key: 'back', label: 'Back结构', color: 'var(--zent-yellow-amber)' },
] as const;

const ACTIVE_PILL_CLASS = {
  all: 'bg-secondary ring-1 ring-border',
  contango: 'bg-down-soft ring-1 ring-down/40',
  back: 'bg-warning-soft ring-1 ring-warning/40',
} as const;

/** Narrows the cards to one shape of the curve. */
export const ShapePills = ({ value, counts, onChange }: Props) => (
  <PillTabs<ShapeFilter>
    className="mt-2 w-fit"
    variant="soft"
    activeKey={value}
    onChange={onChange}
    activePillClassName={ACTIVE_PILL_CLASS[value]}
    items={[
      { key: 'all', label: '全部' },
      ...STRUCTURE_FILTERS.map(({ key, label, color }) => ({
        key,
        title: `仅显示${label}`,
        label: (
          <span className="flex items-center gap-1.5 tabular-nums" style={{ color }}>
            <span className="size-1.5 rounded-full bg-current" />
            {label} ({counts[key]})
          </span>
        ),
      })),
    ]}
  />
);
