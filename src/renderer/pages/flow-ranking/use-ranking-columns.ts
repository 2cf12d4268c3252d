import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import {
  type ColumnConfigEntry,
  isColumnArrangement,
  mergeColumnConfig,
} from '@/components/column-config/column-list';
import { toast } from '@/components/toast/toast';
import { settleChange } from '@/http/client/settle-change';
import { flowApi, flowMutations } from '@/http/flow/flow-api';
import type { FlowColumnSetting } from '@/http/flow/flow-contract';
import { flowKeys, flowQueries } from '@/http/flow/flow-queries';
import { useLifetime } from '@/ui/use-lifetime';
import { useAuthStore } from '../../ground/session/auth-store';
import { getDefaultRankingColumnConfig } from './ranking-columns';
import { useFlowRankingSettings } from './settings';

const DEFAULT_COLUMNS = getDefaultRankingColumnConfig();

const isSameArrangement = (one: readonly FlowColumnSetting[], other: readonly FlowColumnSetting[]) => {
  const [a, b] = [one, other].map((columns) =>
    columns.map(({ key, visible, order }) => [key, visible, order].join()).join(';'),
  );
  return a === b;
};

/** The columns as the user has arranged them, here or at another computer. */
export function useRankingColumns() {
  const client = useQueryClient();
  const userId = useAuthStore(({ user }) => String(user?.id ?? ''));
  const { data } = useQuery(flowQueries.columnSettings(userId));
  const columnConfig = useFlowRankingSettings((settings) =>
    (settings.columnsOf ?? userId) === userId ? settings.columnConfig : DEFAULT_COLUMNS,
  );
  const setColumnConfig = useFlowRankingSettings((settings) => settings.setColumnConfig);
  useEffect(() => {
    if (isColumnArrangement(data) && data.length > 0)
      setColumnConfig(mergeColumnConfig(DEFAULT_COLUMNS, data), userId);
  }, [data, userId, setColumnConfig]);

  // One after the other: an older list that arrived later would be the one that is kept.
  const { mutateAsync: sendColumns } = useMutation({
    mutationFn: flowMutations.saveColumnSettings,
    scope: { id: 'ranking-columns' },
  });

  const signal = useLifetime();
  const latest = useRef<readonly FlowColumnSetting[]>(undefined);

  async function saveColumnConfig(config: ColumnConfigEntry[]): Promise<void> {
    setColumnConfig(config, userId);
    const columns = config.map(({ key, visible, order }) => ({ key, visible, order }));
    latest.current = columns;
    const queryKey = flowKeys.columnSettings(userId);
    // An older list, already here or still on its way, would put the columns back.
    await client.cancelQueries({ queryKey });
    client.setQueryData(queryKey, columns);
    try {
      await settleChange(() => sendColumns(columns).then(() => true), {
        signal,
        // What has been arranged anew since then has an answer of its own.
        look: async () =>
          latest.current !== columns ||
          isSameArrangement(await flowApi.getColumnSettings(), columns) ||
          undefined,
      });
    } catch (error) {
      console.error('保存列配置失败', error);
      toast.warning('列配置未能保存', { description: '本次仍然有效，下次打开时可能恢复原样' });
    }
  }
  return { columnConfig, saveColumnConfig };
}
