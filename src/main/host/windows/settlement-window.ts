import type { BridgeHandlers, SettlementConfirmAction, SettlementConfirmView } from '@/bridge';
import type { DesktopShell, ShellWindow } from '@/desktop-shell';
import { isRecord } from '@/shared-core/records';
import { sendToWindow } from './send-to-window';
import { createSettlementConfirmHtml } from './settlement-page';

const BACKGROUND = { light: '#fcfdf8', dark: '#050816' };

type Handlers = Pick<
  BridgeHandlers<ShellWindow>,
  | 'openSettlementConfirmWindow'
  | 'closeSettlementConfirmWindow'
  | 'confirmSettlementConfirmWindow'
  | 'cancelSettlementConfirmWindow'
>;

/** Shows the settlement statement in a window of its own; whoever opened it is told the answer once. */
export function createSettlementWindow(shell: DesktopShell): Handlers {
  let current: {
    readonly win: ShellWindow;
    readonly answer: (action: SettlementConfirmAction) => void;
  } | null = null;

  function open(owner: ShellWindow, background: string): ShellWindow {
    const win = shell.windows.create({
      title: '结算单确认',
      contentSize: { width: 860, height: 660 },
      backgroundColor: background,
      frame: false,
      owner,
      limits: { minimizable: false, maximizable: false, minimumSize: { width: 680, height: 540 } },
    });
    let answered = false;
    const answer = (action: SettlementConfirmAction) => {
      if (!answered) sendToWindow(owner, 'onSettlementConfirmWindowAction', action);
      answered = true;
    };
    current = { win, answer };
    win.once('readyToShow', () => void win.show());
    win.once('closed', () => {
      if (current?.win === win) current = null;
      answer('cancel');
    });
    return win;
  }

  function answerFrom(sender: ShellWindow, action: SettlementConfirmAction): void {
    if (current?.win !== sender) return;
    current.answer(action);
    sender.destroy();
  }

  return {
    async openSettlementConfirmWindow(owner, payload) {
      const view = normalizeView(payload);
      if (!view) return false;
      const background = BACKGROUND[view.theme];
      const reused = current?.win;
      const win = reused ?? open(owner, background);
      if (reused) await reused.setBackgroundColor(background);
      await win.loadHtml(createSettlementConfirmHtml(view), { bridge: true });
      if (win.isMinimized()) await win.restore();
      await win.focus();
      return true;
    },
    closeSettlementConfirmWindow: () => current?.win.destroy(),
    confirmSettlementConfirmWindow: (sender) => answerFrom(sender, 'confirm'),
    cancelSettlementConfirmWindow: (sender) => answerFrom(sender, 'cancel'),
  };
}

function normalizeView(payload: unknown): SettlementConfirmView | null {
  const { content, loading, theme } = isRecord(payload) ? payload : {};
  if (theme !== 'light' && theme !== 'dark') return null;
  return { content: typeof content === 'string' ? content : '', loading: loading === true, theme };
}
