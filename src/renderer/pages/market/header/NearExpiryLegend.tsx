import { NEAR_EXPIRY_MAX_DAYS } from '../data/overview-summary';

/** How many products expire within days; the chart marks them with such a ring. */
export const NearExpiryLegend = ({ count }: { count: number }) => (
  <span
    title={`剩余天数 ≤ ${NEAR_EXPIRY_MAX_DAYS} 天：琥珀色描边`}
    className="pointer-events-auto flex items-center gap-1"
  >
    <span className="size-2 rounded-full border-2 border-warning" /> 临期 {count}
    <span className="text-muted-foreground">（≤{NEAR_EXPIRY_MAX_DAYS}天）</span>
  </span>
);
