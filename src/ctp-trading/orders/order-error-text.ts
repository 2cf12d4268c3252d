import { normalizeCode } from '../vocabulary/parse';

// A refusal repeats the codes of the order request, where "0" buys; positions count otherwise.
const DIRECTION_LABELS = { '0': '买', BUY: '买', LONG: '买', '1': '卖', SELL: '卖', SHORT: '卖' };

const OFFSET_LABELS = {
  '0': '开仓',
  OPEN: '开仓',
  '1': '平仓',
  CLOSE: '平仓',
  '3': '平今',
  CLOSETODAY: '平今',
  CLOSE_TODAY: '平今',
  '4': '平昨',
  CLOSEYESTERDAY: '平昨',
  CLOSE_YESTERDAY: '平昨',
};

const EXEC_ACTION_LABELS = { EXEC: '行权', ABANDON: '弃权' };
const EXEC_DIRECTION_LABELS = { LONG: '多头', SHORT: '空头' };
const EXEC_CLOSE_LABELS = { NOT_TO_CLOSE: '免于自动平仓', AUTO_CLOSE: '自动平仓' };

export const formatOrderErrorDirection = labelReader(DIRECTION_LABELS);
export const formatOrderErrorOffset = labelReader(OFFSET_LABELS);
export const formatExecOrderActionType = labelReader(EXEC_ACTION_LABELS);
export const formatExecOrderDirection = labelReader(EXEC_DIRECTION_LABELS);
export const formatExecOrderCloseFlag = labelReader(EXEC_CLOSE_LABELS);

/** Reads a code as its label; an unknown code stands for itself and a missing one is "-". */
function labelReader(labels: Readonly<Record<string, string>>): (value: string | undefined) => string {
  const byCode = new Map(Object.entries(labels));
  return (value) => {
    const code = normalizeCode(value);
    return byCode.get(code) ?? (code || '-');
  };
}
