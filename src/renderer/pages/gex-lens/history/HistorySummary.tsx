import type { ReactNode } from 'react';
import type { GexHistorySnapshot } from '@/http/gamma/gamma-contract';
import { signClass } from '../records/gex-palette';
import { formatBnSignedOrDash } from '../records/gex-values';
import { dayStatusLabel, type HistoryDifference, historySnapshotNet } from './history-records';

const Tile = ({ name, value, note }: { name: string; value: ReactNode; note: ReactNode }) => (
  <div className="rounded-lg border bg-card px-3 py-2">
    <p className="text-2xs text-muted-foreground">{name}</p>
    <p className="text-lg font-semibold tabular-nums">{value}</p>
    <p className="text-2xs text-muted-foreground tabular-nums">{note}</p>
  </div>
);

const Amount = ({ bn }: { bn: number | null }) => (
  <span className={bn === null ? 'text-muted-foreground' : signClass(bn)}>{formatBnSignedOrDash(bn)}</span>
);

interface Props {
  a: GexHistorySnapshot | undefined;
  b: GexHistorySnapshot | undefined;
  difference: HistoryDifference | null;
}

/** What has changed from one day to the other, as far as they can be compared. */
export function HistorySummary({ a, b, difference }: Props) {
  const { comparable = false, delta = null, largest = null, changedCoverage = 0 } = difference ?? {};
  const why =
    changedCoverage > 0
      ? `${changedCoverage} 档至少一日缺少净值`
      : `A ${dayStatusLabel(a)}，B ${dayStatusLabel(b)}`;
  return (
    <section aria-label="两日变化" className="grid grid-cols-2 gap-3 lg:grid-cols-4">
      <Tile
        name="全日净 GEX · B"
        value={<Amount bn={historySnapshotNet(b)} />}
        note={`A ${formatBnSignedOrDash(historySnapshotNet(a))} · 十亿元/1%`}
      />
      <Tile
        name="全日净 GEX 变化 · A → B"
        value={<Amount bn={delta} />}
        note={delta === null ? '两日不能完整比较' : '十亿元/1%'}
      />
      <Tile
        name="变化最大行权价"
        value={largest ? largest.k : '—'}
        note={largest ? <Amount bn={largest.delta} /> : '没有两日都已知的档位'}
      />
      <Tile
        name="可比性"
        value={comparable ? '可完整比较' : '部分可比'}
        note={comparable ? '两日结构完整' : why}
      />
    </section>
  );
}
