import type { IntercommodityPair, IntercommoditySpreadRow } from '@/http/spreads/spreads-contract';
import { historySampleStatus, referencePercentile } from '../../../shared/spread-matrix/rules/position-bands';
import { percentText, spreadCompact, spreadSigned } from '../../../shared/spread-matrix/rules/spread-texts';
import { SpreadTile } from '../../../shared/spread-matrix/views/SpreadTile';
import { icPairLabel } from './pair-texts';

interface Props {
  item: IntercommoditySpreadRow;
  pair: IntercommodityPair;
  recent: boolean;
  selected: boolean;
  inMatrix?: boolean;
  dimmed?: boolean;
  onClick: () => void;
}

/** Two products in one month. */
export function ValueTile({
  item,
  pair,
  recent,
  selected,
  inMatrix = false,
  dimmed = false,
  onClick,
}: Props) {
  const percentile = referencePercentile(item, recent);
  const month = String(item.actual_delivery_month);
  const position =
    percentile === null ? historySampleStatus(item, recent) : `历史位置 ${percentText(percentile)}`;
  return (
    <SpreadTile
      label={month.slice(-4)}
      percentile={percentile}
      value={spreadCompact(item.spread)}
      spoken={`${icPairLabel(pair)} ${month.slice(0, 4)}年${item.delivery_month}月 价差 ${spreadSigned(item.spread)} ${pair.unit} ${position}`}
      marker="--ic-marker"
      selected={selected}
      dimmed={dimmed}
      className={inMatrix ? 'h-24 w-full p-2' : undefined}
      onClick={onClick}
    />
  );
}
