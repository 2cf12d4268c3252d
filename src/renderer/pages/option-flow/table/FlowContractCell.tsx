/*
 * Draws the contract of an alert as a button that opens its option, or as the plain code if the
 * instrument can't be parsed.
 */
import { OptionNameButton } from '../../../shared/market-parts/option-day/OptionNameButton';
import { type OptionFlowItem, parseOptionFlowInstrument } from '../alerts/option-flow-item';

export type OpenFlowOption = (productKey: string, instrument: string) => void;

interface Props {
  alert: OptionFlowItem;
  /** By symbol id. */
  names: ReadonlyMap<string, string>;
  onOpen: OpenFlowOption;
}

export function FlowContractCell({ alert, names, onOpen }: Props) {
  const option = parseOptionFlowInstrument(alert.instrument);
  if (!option) return alert.contract_code;
  // A missing or empty name falls back to the product from the instrument. The symbol id serves as
  // the product key for `onOpen`.
  return (
    <OptionNameButton
      name={names.get(option.symbolId) || option.product}
      expiry={option.exp}
      right={option.right}
      strike={option.strike}
      code={alert.contract_code}
      onOpen={() => onOpen(option.symbolId, alert.instrument)}
    />
  );
}
