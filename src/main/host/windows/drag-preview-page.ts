import type { WorkspaceTabDragPreview } from '@/bridge';
import { escapeHtml } from '@/desktop-shell';

const ACCENT = /^\d{1,3} \d{1,3} \d{1,3}$/;
const DEFAULT_ACCENT = '0 120 255';

/** One chip like those of the tab bar. */
export function createDragPreviewHtml({ tabName, accentRgb }: WorkspaceTabDragPreview): string {
  const accent = ACCENT.test(accentRgb) ? accentRgb : DEFAULT_ACCENT;
  return `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; style-src 'unsafe-inline'">
<style>
  html, body { margin: 0; height: 100%; overflow: hidden; background: transparent; }
  body { padding: 2px 4px 6px; box-sizing: border-box; }
  .tab {
    display: flex; align-items: center; gap: 8px; height: 28px; padding: 0 10px; box-sizing: border-box;
    border-radius: 4px; opacity: 0.95; box-shadow: 0 2px 5px rgb(0 0 0 / 45%);
    background: color-mix(in srgb, #0c1220 70%, rgb(${accent}) 30%);
    color: #f8fafc; font: 12px/1 system-ui, sans-serif;
  }
  .grip { display: grid; grid-template-columns: 2px 2px; gap: 2px; flex: none; }
  .grip i { width: 2px; height: 2px; border-radius: 50%; background: #f8fafc; opacity: 0.6; }
  .name { overflow: hidden; white-space: nowrap; text-overflow: ellipsis; line-height: 28px; }
</style>
<div class="tab"><span class="grip">${'<i></i>'.repeat(6)}</span><span class="name">${escapeHtml(tabName)}</span></div>
</html>`;
}
