import type { SettlementConfirmView } from '@/bridge';
import { escapeHtml } from '@/desktop-shell';
import { hashSource } from '../content-policy';

const PALETTES = {
  dark: '--page: #020617; --panel: #050816; --text: #e2e8f0; --dim: #94a3b8; --line: #1e293b',
  light: '--page: #fcfdf8; --panel: #ffffff; --text: #1e293b; --dim: #64748b; --line: #dfe5d6',
};

const SCRIPT = `
  const answer = (id, member) => {
    document.getElementById(id).addEventListener('click', () => electronAPI[member]());
  };
  answer('close', 'cancelSettlementConfirmWindow');
  answer('cancel', 'cancelSettlementConfirmWindow');
  answer('confirm', 'confirmSettlementConfirmWindow');
`;

export function createSettlementConfirmHtml({ content, loading, theme }: SettlementConfirmView): string {
  const statement = content || (loading ? '加载中...' : '结算单内容为空');
  return `<!doctype html>
<html lang="zh-CN" class="${theme}">
<meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; script-src ${hashSource(SCRIPT)}; style-src 'unsafe-inline'">
<title>结算单确认</title>
<style>
  :root { ${PALETTES[theme]}; color-scheme: ${theme}; }
  * { box-sizing: border-box; }
  body {
    display: flex; flex-direction: column; gap: 12px; height: 100vh; margin: 0; padding: 16px;
    background: var(--page); color: var(--text); font: 13px/1.5 system-ui, sans-serif;
  }
  header { position: relative; padding-right: 32px; app-region: drag; }
  h1 { margin: 0; font-size: 16px; }
  p { margin: 4px 0 0; color: var(--dim); }
  pre {
    flex: 1; min-height: 0; margin: 0; padding: 12px; overflow: auto; white-space: pre;
    border: 1px solid var(--line); border-radius: 4px; background: var(--panel);
    font: 12px/1.5 'Noto Sans Mono CJK SC', ui-monospace, monospace;
  }
  footer { display: flex; justify-content: flex-end; gap: 8px; }
  button {
    padding: 6px 20px; border: 1px solid var(--line); border-radius: 4px;
    background: var(--panel); color: inherit; font: inherit; cursor: pointer; app-region: no-drag;
  }
  #confirm { border-color: #a3ff3f; background: #a3ff3f; color: #14200a; }
  #close { position: absolute; top: 0; right: 0; padding: 0 8px; border: 0; background: none; font-size: 18px; }
</style>
<body>
<header>
  <button id="close" aria-label="关闭">×</button>
  <h1>结算单确认</h1>
  <p>请仔细阅读结算单内容，确认无误后点击“确认”继续</p>
</header>
<pre>${escapeHtml(statement)}</pre>
<footer><button id="cancel">取消</button><button id="confirm">确认</button></footer>
<script>${SCRIPT}</script>
</body>
</html>`;
}
