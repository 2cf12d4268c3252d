import { useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import { TermStructureContent } from './TermStructureContent';
import type { TermStructureBundle } from './term-bundle';
import type { TermKind } from './term-series';

interface Props extends TermStructureBundle {
  priceDecimals?: number;
  /** Takes the month whose futures open interest was clicked. */
  onMonthSelect?: (expiry: string) => void;
}

export const TERM_KINDS: readonly { key: TermKind; label: string; title: string }[] = [
  { key: 'future', label: '期货', title: '期货期限结构与持仓量' },
  { key: 'atmv', label: '平值隐波', title: '平值隐含波动率期限结构' },
  { key: 'skew', label: '偏度', title: '波动率偏度期限结构' },
];

/** One of a product's term structures, where there is room for no more. */
export function TermStructurePanel(props: Props) {
  const [kind, setKind] = useState<TermKind>('atmv');
  return (
    <section aria-label="期限结构" className="flex min-h-50 flex-col gap-2 rounded-md border bg-card p-2">
      <PillTabs className="self-center" items={TERM_KINDS} activeKey={kind} onChange={setKind} />
      <TermStructureContent key={kind} kind={kind} {...props} />
    </section>
  );
}
