import { useState } from 'react';
import { Button } from '@/ui/Button';
import { Checkbox } from '@/ui/Checkbox';
import { cn } from '@/ui/cn';
import { referencePercentile } from '../../../shared/spread-matrix/rules/position-bands';
import { percentText, quoteTime, spreadNumber } from '../../../shared/spread-matrix/rules/spread-texts';
import { DetailLoading, SpreadCallout } from '../../../shared/spread-matrix/views/blocks';
import { CalendarDetail } from '../../../shared/spread-matrix/views/CalendarDetail';
import { Segmented } from '../../../shared/spread-matrix/views/filter-parts';
import { IntercommodityDetail } from '../detail/IntercommodityDetail';
import { WithDensity } from '../detail/WithDensity';
import { type DeskContext, type SpreadKind, useDeskSpreads, useRowDetail } from './use-desk-spreads';

const KINDS = [
  { value: 'calendar', label: '同品种跨月' },
  { value: 'intercommodity', label: '跨品种同月' },
] as const;
const HEADS = ['合约价差 · 点选查看历史', '近月−远月 / A−B', '历史位置', '历史年度', '观察时点'];

function RowDetail({ calendar, cross, error }: Omit<ReturnType<typeof useRowDetail>, 'retry'>) {
  if (!calendar && !cross) return <DetailLoading>{error || '读取所选价差历史…'}</DetailLoading>;
  return (
    <WithDensity>
      {(density) => (
        <>
          {calendar && <CalendarDetail data={calendar} overlayDensity={density} />}
          {cross && <IntercommodityDetail data={cross} recent={false} overlayDensity={density} />}
        </>
      )}
    </WithDensity>
  );
}

interface Props {
  context: DeskContext;
  active: boolean;
}

/** The spreads of the product and month that the page around shows. */
export function EmbeddedSpreadsWorkbench({ context, active }: Props) {
  const [kind, setKind] = useState<SpreadKind>('calendar');
  const [monthOnly, setMonthOnly] = useState(true);
  const [selected, setSelected] = useState<string>();
  const spreads = useDeskSpreads({ ...context, kind, monthOnly, active });
  const { rows, error, loading, hasProduct, message, retry } = spreads;
  const current = rows.find(({ id }) => id === selected) ?? rows[0];
  const { retry: retryDetail, ...detail } = useRowDetail(kind, current, active);
  const refresh = () => {
    retry();
    retryDetail();
  };

  const emptyText = monthOnly
    ? '当前月份暂无匹配的价差关系，可取消“仅含主图月份”研究该品种其他月份。'
    : '当前品种暂无可用价差关系。';
  const failure = error && `价差来源读取失败：${error}`;
  const notice = failure
    ? failure
    : loading
      ? '读取当前品种价差…'
      : !hasProduct
        ? '价差目录未匹配到当前品种与交易所。当前图表与组合仍保持不变。'
        : emptyText;

  return (
    <section aria-label="同页期货价差研究" className="flex h-full flex-col gap-2 overflow-y-auto bg-card p-3">
      <header className="flex flex-wrap items-center gap-3">
        <h2 className="text-base font-semibold">
          {context.profile.productAlias} · {context.expiration}
        </h2>
        <Segmented
          aria-label="期货价差类型"
          value={kind}
          options={KINDS}
          onChange={(next) => {
            setKind(next);
            setSelected(undefined);
          }}
        />
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the box is a button inside it */}
        <label className="flex items-center gap-1.5 text-xs">
          <Checkbox checked={monthOnly} onCheckedChange={(checked) => setMonthOnly(checked === true)} />
          仅含主图月份
        </label>
        <Button variant="outline" size="xs" className="ml-auto" disabled={!active} onClick={refresh}>
          刷新
        </Button>
      </header>
      {!current ? (
        <DetailLoading>{notice}</DetailLoading>
      ) : (
        <>
          {failure && <SpreadCallout>{failure}</SpreadCallout>}
          <table className="w-full text-xs">
            <thead>
              <tr className="text-left text-2xs text-muted-foreground">
                {HEADS.map((head) => (
                  <th key={head} className="py-1 font-light">
                    {head}
                  </th>
                ))}
              </tr>
            </thead>
            <tbody>
              {rows.map((row) => (
                <tr key={row.id} className={cn('border-t', row === current && 'bg-primary-soft')}>
                  <td>
                    <button
                      type="button"
                      aria-pressed={row === current}
                      onClick={() => setSelected(row.id)}
                      className="w-full py-1 text-left hover:text-primary-ink"
                    >
                      <span className="font-mono">{row.legs.map((leg) => leg ?? '—').join(' − ')}</span>{' '}
                      <span className="text-muted-foreground">{row.label}</span>
                    </button>
                  </td>
                  <td className="font-mono">{spreadNumber(row.spread)}</td>
                  <td>
                    {referencePercentile(row, false) === null
                      ? '样本不足'
                      : percentText(referencePercentile(row, false))}
                  </td>
                  <td>{row.reference_years}</td>
                  <td>{quoteTime(row.sample_ts)}</td>
                </tr>
              ))}
            </tbody>
          </table>
          <RowDetail key={current.family_id} {...detail} />
        </>
      )}
      <footer className="mt-auto text-2xs text-muted-foreground">
        QZ 期货价差 · {rows.length} 组 · 报价差沿用合约报价单位；历史位置为同期年度分位，不是收益率。{message}
      </footer>
    </section>
  );
}
