import { type OptionFlowItem, parseOptionFlowInstrument } from '../alerts/option-flow-item';
import { getRightMeta } from './labels';
import { RowIcon } from './RowIcon';

export type OpenFlowOption = (productKey: string, instrument: string) => void;

interface Props {
  alert: OptionFlowItem;
  /** By symbol id. */
  names: ReadonlyMap<string, string>;
  onOpen: OpenFlowOption;
}

/** Which option it is; a press shows its day beside that of its underlying. */
export function FlowContractCell({ alert, names, onOpen }: Props) {
  const option = parseOptionFlowInstrument(alert.instrument);
  if (!option) return alert.contract_code;
  const right = getRightMeta(option.right);
  return (
    <button
      type="button"
      title="查看期权与标的分时图"
      onClick={() => onOpen(option.symbolId, alert.instrument)}
      className="group/option flex flex-col items-start text-left leading-tight"
    >
      <span className="flex items-center gap-1 text-sm font-medium group-hover/option:underline">
        {names.get(option.symbolId) || option.product} {option.expShort}
        <span style={{ color: right.color }}>{right.label}</span>
        {option.strike}
        <RowIcon
          shape="chart"
          className="hidden size-3 shrink-0 text-muted-foreground group-hover/option:text-foreground lg:block"
        />
      </span>
      <span className="text-2xs text-muted-foreground">{alert.contract_code}</span>
    </button>
  );
}
