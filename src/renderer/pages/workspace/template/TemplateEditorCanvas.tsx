import { useEffect, useState } from 'react';
import { Loading } from '@/components/query-state/Loading';
import type { AddWidgetPanel } from '../add-panel/use-add-widget-panel';
import { WidgetGrid } from '../grid/WidgetGrid';
import { WatchOnlyTrading } from './WatchOnlyTrading';

/** The template's widgets, alive, but without a way to trade. */
export function TemplateEditorCanvas({ panel }: { panel: AddWidgetPanel }) {
  // The dialog is drawn before its widgets are built.
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    const frame = requestAnimationFrame(() => setReady(true));
    return () => cancelAnimationFrame(frame);
  }, []);
  return (
    <div className="relative isolate min-h-0 flex-1 bg-background">
      {isReady ? (
        <WatchOnlyTrading>
          <WidgetGrid
            previewWidgetType={panel.previewType}
            mergeIntoWidgetId={panel.mergeTargetId}
            onAddWidgetReady={panel.registerAdd}
          />
        </WatchOnlyTrading>
      ) : (
        <Loading size="lg" />
      )}
    </div>
  );
}
