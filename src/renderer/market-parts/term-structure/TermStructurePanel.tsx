import { useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import { TermStructureContent } from './TermStructureContent';
import type { TermStructureBundle } from './term-bundle';
import type { TermKind } from './term-series';

interface Props extends TermStructureBundle {
  /** Of the futures prices. */
  decimals?: number;
  /** Takes the month whose futures open interest was clicked. */
  onMonthSelect?: (expiry: string) => void;
}

export const TERM_KINDS: readonly { key: TermKind; label: string }[] = [
  { key: 'future', label: '期货' },
  { key: 'atmv', label: '平值隐波' },
  { key: 'skew', label: '偏度' },
];

/** One of a product's term structures, where there is room for no more. */
export function TermStructurePanel({ termTables, termCharts, decimals, onMonthSelect }: Props) {
  const [kind, setKind] = useState<TermKind>('atmv');
  return (
    <section aria-label="期限结构" className="flex min-h-50 flex-col gap-2 rounded-md border bg-card p-2">
      <PillTabs className="self-center" items={TERM_KINDS} activeKey={kind} onChange={setKind} />
      <TermStructureContent
        key={kind}
        table={termTables[kind]}
        chart={termCharts[kind]}
        decimals={kind === 'future' ? decimals : undefined}
        onMonthSelect={onMonthSelect}
      />
    </section>
  );
}
