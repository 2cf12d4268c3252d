import { PillTabs } from '@/components/navigation/PillTabs';
import { SidewaysRow } from '@/components/navigation/SidewaysRow';
import { cn } from '@/ui/cn';
import { SectorIcon } from '../../../ground/icons/SectorIcon';
import type { Facet, FacetKey, ProductFacetOption } from './list-products';

const FACET_TABS: { key: FacetKey; label: string }[] = [
  { key: 'sector', label: '板块' },
  { key: 'exchange', label: '交易所' },
];

type FacetsProps = {
  options: readonly ProductFacetOption[];
  facet: Facet;
  onChange: (facet: Facet) => void;
};

/** Narrows the products down to one sector or exchange. */
export const ProductFacets = (props: FacetsProps) => (
  <div className="flex shrink-0 flex-col gap-1.5 border-b px-2 py-1.5">
    <PillTabs
      items={FACET_TABS}
      activeKey={props.facet.key}
      variant="soft"
      className="self-start"
      tabClassName="sm:px-2"
      onChange={(key) => props.onChange({ key, value: null })}
    />
    {props.options.length > 1 && <FacetChips key={props.facet.key} {...props} />}
  </div>
);

const FacetChips = ({ options, facet, onChange }: FacetsProps) => (
  <SidewaysRow>
    {[{ id: null, label: '全部' }, ...options].map(({ id, label }) => (
      <button
        key={id}
        type="button"
        aria-pressed={facet.value === id}
        className={cn(
          'flex h-6 shrink-0 items-center gap-1 rounded-sm border border-transparent px-1.5 text-2xs transition-colors',
          facet.value === id
            ? 'border-primary-ink/40 bg-primary-soft text-primary-ink'
            : 'text-muted-foreground hover:bg-accent hover:text-foreground',
        )}
        onClick={() => onChange({ ...facet, value: id })}
      >
        {facet.key === 'sector' && <SectorIcon sector={id} size={12} alt="" />}
        {label}
      </button>
    ))}
  </SidewaysRow>
);
