/*
 * Sets four figures side by side: the spread itself, as its caller words it, then its place in the
 * full history, its place in recent years and its latest change.
 */
import type { SpreadDetail } from '@/http/spreads/spreads-api';
import { percentText, spreadCompact } from '../rules/spread-texts';
import { DetailFigure, type FigureProps } from './blocks';

interface Props {
  spread: FigureProps;
  /**
   * Any detail with these three fields will do. Without a change_5 the last figure gets an
   * undefined value and the note 样本不足.
   */
  data: Pick<SpreadDetail, 'reference' | 'recent_reference' | 'change_5'>;
}

/** What a spread is, where it stands in history, and where it comes from. */
export const SpreadFigures = ({
  spread,
  data: { reference, recent_reference: recent, change_5: change },
}: Props) => (
  <dl className="grid grid-cols-2 rounded-md border @2xl:grid-cols-4">
    <DetailFigure {...spread} />
    <DetailFigure
      caption="全历史位置"
      value={percentText(reference.percentile)}
      note={`${reference.n_years ?? '—'} 年 · ${reference.n_days ?? '—'} 组`}
    />
    <DetailFigure
      caption="近五年位置"
      value={percentText(recent.percentile)}
      note={`${recent.n_years ?? '—'} 年`}
    />
    <DetailFigure
      caption="近 5 次变化"
      value={spreadCompact(change?.value)}
      note={change ? `对比 ${change.from_date ?? '—'}` : '样本不足'}
    />
  </dl>
);
