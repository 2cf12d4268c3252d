import type { ReactNode } from 'react';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { ActionTip } from '@/components/values/ActionTip';
import { RemainingTime } from '../../../ground/figures/RemainingTime';
import { TooltipContents } from '../../../ground/shortcuts/help-texts';
import { ContractCell } from '../shared/ContractCell';
import { SideCell } from '../shared/SideCell';
import { TextCell } from '../shared/TextCell';
import type { RiskField } from './live-risk';
import { PositionRiskLiveValue } from './PositionRiskLiveValue';
import { POSITION_RISK_CUSTOMIZE_COLUMN_ITEMS, type PositionRiskColumnId } from './risk-config';
import { type PositionRiskRow, type RiskTableRow, riskPositionsIn } from './risk-rows';
import type { GreeksStore } from './use-position-risk-greeks';

type Column = DataTableColumn<RiskTableRow>;
type Look = Pick<Column, 'size' | 'minSize' | 'meta' | 'header'> & { show: (row: RiskTableRow) => ReactNode };

const center = { align: 'center' } as const;
const right = { align: 'right' } as const;
const NONE = <span className="text-muted-foreground">-</span>;

/** For what only a single position has. */
const single = (show: (row: PositionRiskRow) => ReactNode) => (row: RiskTableRow) =>
  row.kind === 'group' ? NONE : show(row);

const createGreekColumn = (id: Exclude<RiskField, 'positionProfit'>, label: string): Omit<Look, 'show'> => ({
  size: 86,
  minSize: 72,
  meta: right,
  header: (
    <span className="inline-flex items-center gap-0.5 [&_svg]:size-3">
      {label}
      <ActionTip triggerMode="icon" content={TooltipContents[`strategy_${id}`]} />
    </span>
  ),
});

/** The table is given its rows sorted: what a column reads only lets it be sorted by. */
export function createPositionRiskColumns(greeks: GreeksStore): readonly Column[] {
  const live = (field: RiskField) => (row: RiskTableRow) => (
    <PositionRiskLiveValue field={field} greeks={greeks} rows={riskPositionsIn(row)} />
  );
  const looks: Readonly<Record<PositionRiskColumnId, Look>> = {
    instrument: {
      size: 100,
      minSize: 100,
      show: (row) =>
        row.kind === 'group' ? (
          <TextCell value={row.underlyingLabel} className="font-semibold" />
        ) : (
          <ContractCell instrumentId={row.instrumentId} />
        ),
    },
    expiration: {
      size: 72,
      minSize: 64,
      meta: right,
      show: single(({ context: { expirationDate } }) =>
        expirationDate === null ? (
          NONE
        ) : (
          <span className="text-muted-foreground">
            <RemainingTime expiry={expirationDate} />
          </span>
        ),
      ),
    },
    direction: {
      size: 48,
      minSize: 44,
      meta: center,
      show: single((row) => <SideCell direction={row.posDirection} />),
    },
    position: { size: 58, minSize: 52, meta: right, show: (row) => row.position },
    positionProfit: { size: 94, minSize: 82, meta: right, show: live('positionProfit') },
    delta: { ...createGreekColumn('delta', '$Delta'), show: live('delta') },
    gamma: { ...createGreekColumn('gamma', '$Gamma'), show: live('gamma') },
    vega: { ...createGreekColumn('vega', '$Vega'), show: live('vega') },
    theta: { ...createGreekColumn('theta', '$Theta'), show: live('theta') },
  };
  return POSITION_RISK_CUSTOMIZE_COLUMN_ITEMS.map(({ id, label }) => {
    const { show, ...look } = looks[id];
    return {
      id,
      label,
      ...look,
      accessorFn: () => '',
      cell: ({ row }) => show(row.original),
    } satisfies Column;
  });
}
