/*
 * Shows a short warning while loading or saving the desk fails, and nothing at all otherwise.
 */
import { CloudAlert } from 'lucide-react';
import { useStore } from 'zustand';
import { deskStatus } from '../saving/window-desk';

/** Says when the desk and the service are apart. */
export function DeskNotice() {
  const { loadFailing, saveFailing } = useStore(deskStatus);
  // When both fail the text speaks of loading, while the tooltip still explains what happens to
  // unsaved changes.
  if (!loadFailing && !saveFailing) return null;
  return (
    <span
      role="status"
      title={saveFailing ? '服务恢复后会自动保存，期间的修改保留在本机' : undefined}
      className="flex shrink-0 items-center gap-1 text-xs whitespace-nowrap text-warning"
    >
      <CloudAlert className="size-3.5" />
      {loadFailing ? '标签页加载失败，正在重试' : '布局未保存，正在重试'}
    </span>
  );
}
