import { PairCard, type PairCardChoice } from './PairCard';
import type { PairSector } from './pair-groups';

interface Props extends PairCardChoice {
  sector: PairSector;
  isCollapsed: boolean;
  onToggle: () => void;
}

export function SectorSection({ sector: { name, pairs }, isCollapsed, onToggle, ...choice }: Props) {
  const count = pairs.reduce((sum, { items }) => sum + items.length, 0);
  return (
    <section aria-label={name}>
      <h2>
        <button
          type="button"
          aria-expanded={!isCollapsed}
          onClick={onToggle}
          className="flex w-full items-baseline gap-2 py-1 text-left text-base font-semibold hover:text-primary-ink"
        >
          {name}
          <span className="text-2xs font-light text-muted-foreground">
            {pairs.length} 对 · {count} 组
          </span>
          <span className="ml-auto text-2xs font-light text-muted-foreground">
            {isCollapsed ? '展开 +' : '收起 −'}
          </span>
        </button>
      </h2>
      {!isCollapsed && (
        // Laid out only near the view: all tiles at once would hold back the keys.
        <div className="grid items-start gap-2 [contain-intrinsic-block-size:auto_20rem] [content-visibility:auto] @3xl:grid-cols-2 @7xl:grid-cols-3">
          {pairs.map((group) => (
            <PairCard key={group.pair.id} group={group} {...choice} />
          ))}
        </div>
      )}
    </section>
  );
}
