/*
 * Puts the call exposure at one end of a line and the put exposure at the other, each as an amount
 * in the colour of its sign. Both ends carry the same tip with the two values together, so either
 * one gives the whole split.
 */
import { ActionTip } from '@/components/values/ActionTip';
import { perceivableGex } from '../records/gex-values';
import { GexAmount } from './GexAmount';

interface Props {
  callGexBn: number;
  putGexBn: number;
}

/** What the calls and what the puts add to the net value. */
export function CallPutLegLine({ callGexBn, putGexBn }: Props) {
  const tip = `Call ${perceivableGex(callGexBn)} · Put ${perceivableGex(putGexBn)}`;
  const side = (name: string, bn: number) => (
    <ActionTip
      side="top"
      showIcon={false}
      content={tip}
      trigger={
        <span>
          {name} <GexAmount bn={bn} />
        </span>
      }
    />
  );
  return (
    <div className="flex justify-between text-2xs text-muted-foreground">
      {side('Call', callGexBn)}
      {side('Put', putGexBn)}
    </div>
  );
}
