import { toast } from '@/components/toast/toast';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { CtpTradingActions } from '../../../shared/trading/provider/trading-actions';
import type { ThresholdDraftRow } from './threshold-draft';
import { formatThresholdFailures } from './threshold-rules';
import { buildThresholdSaveInput, type Limits } from './threshold-save';

type Actions = Pick<CtpTradingActions, 'saveInfoRateThresholds' | 'queryThresholdRules'>;

/** Tells the user how it went, and has the rules read again either way. True when all of them are in force. */
export async function saveThresholds(
  { saveInfoRateThresholds, queryThresholdRules }: Actions,
  rows: readonly ThresholdDraftRow[],
  shown: Limits,
  state: TradingState,
): Promise<boolean> {
  const { input, templateOnlyKeys } = buildThresholdSaveInput(rows, shown, state);
  try {
    const { success, timedOut, failures } = await saveInfoRateThresholds(input);
    const description = formatThresholdFailures(failures);
    if (success) toast.success(templateOnlyKeys.length > 0 ? '阈值模板已保存' : '阈值配置已保存');
    else if (timedOut) toast.warning('阈值保存结果未知', { description });
    else toast.error('阈值保存部分失败', { description });
    return success;
  } catch (error) {
    toast.error('阈值保存部分失败', { description: (error as Error).message || '未知错误' });
    return false;
  } finally {
    queryThresholdRules();
  }
}
