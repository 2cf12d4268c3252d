import { useMemo } from 'react';
import { toast } from '@/components/toast/toast';
import type { TradingViewStorageAdapter } from '../storage/storage-adapter';
import { changeChartMemory, readChartMemory, readSettings } from './chart-settings';
import { tellFailure } from './use-chart-layout';

/** Sets of indicators with their parameters, for any chart. */
export function useStudyTemplates(ownerId: string, adapter: TradingViewStorageAdapter) {
  return useMemo(
    () => ({
      save(name: string): void {
        const { indicators, indicatorParams, showAtmv } = readChartMemory(ownerId).settings;
        try {
          adapter.saveStudyTemplate({
            name,
            content: JSON.stringify({ indicators, indicatorParams, showAtmv }),
          });
          toast.success(`指标模板“${name}”已保存`);
        } catch (error) {
          tellFailure(error);
        }
      },
      apply(name: string): void {
        try {
          const { mode, timezone } = readChartMemory(ownerId).settings;
          const stored = readSettings(JSON.parse(String(adapter.getStudyTemplateContent(name))));
          changeChartMemory(ownerId, { settings: { ...stored, mode, timezone } });
        } catch (error) {
          tellFailure(error);
        }
      },
      remove: (name: string): void => adapter.removeStudyTemplate(name),
    }),
    [ownerId, adapter],
  );
}
