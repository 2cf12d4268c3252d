/*
 * Shows a ready-made prompt for an agent, with a button that copies it and three steps to follow.
 * The caller owns whether the dialog is open; the component itself keeps just a count of copies,
 * which switches the button to its confirmed look until a timer sets it back to zero.
 */
import { CheckIcon, CopyIcon } from 'lucide-react';
import { useEffect, useState } from 'react';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { WEB_ORIGIN } from '../../../../ground/window/web-origin';
import { copyTextToClipboard } from '../../access/copy-text';
import { buildMcpInstallPrompt } from '../../docs/mcp/mcp-setup';
import { reportCta } from '../landing-links';

/**
 * The order matters, as the numbers on screen come from the position in this list.
 */
const STEPS = [
  '复制该文字发给 Agent 软件（如 WorkBuddy、Cursor 等)',
  'AI 将根据指引自动完成 MCP 配置，期间需您完成浏览器授权',
  '配置完成后，直接开始和 AI 对话',
];
const CONFIRMED_MS = 1_600;

interface Props {
  /**
   * The dialog keeps no copy of this, so it stays open until the caller passes false.
   */
  open: boolean;
  /**
   * Receives the state asked for; the caller has to store it for anything to happen.
   */
  onOpenChange: (open: boolean) => void;
}

/** A line for an agent, which then sets up its connection by itself. */
export function HeroMcpConfigDialog({ open, onOpenChange }: Props) {
  // A count and not a flag: a second copy during the confirmation goes from 1 to 2, which reruns
  // the effect and starts the 1600 ms afresh. A flag set to true twice would let the first timer
  // run out early.
  const [copies, setCopies] = useState(0);
  useEffect(() => {
    if (!copies) return;
    const timer = setTimeout(() => setCopies(0), CONFIRMED_MS);
    return () => clearTimeout(timer);
  }, [copies]);

  // The same string is shown and copied, so users get what they read.
  const prompt = buildMcpInstallPrompt(WEB_ORIGIN);
  // A copy that reports failure changes nothing and isn't counted as a click. The count is raised
  // from its latest value because the await may outlast a render.
  const copy = async () => {
    if (!(await copyTextToClipboard(prompt))) return;
    setCopies((count) => count + 1);
    reportCta('hero_mcp_copy');
  };
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>一键配置 Quorvane MCP</DialogTitle>
          <DialogDescription className="sr-only">复制提示词，发给支持 MCP 的 Agent 软件。</DialogDescription>
        </DialogHeader>
        <div className="rounded-md border">
          <div className="flex items-center justify-between border-b px-3 py-2">
            <span className="text-2xs text-muted-foreground">配置提示词</span>
            <Button size="xs" variant={copies ? 'secondary' : 'default'} onClick={copy}>
              {copies ? <CheckIcon /> : <CopyIcon />}
              {copies ? '已复制' : '复制'}
            </Button>
          </div>
          <p className="max-h-32 overflow-y-auto p-3 font-mono text-xs leading-5 wrap-anywhere select-text">
            {prompt}
          </p>
        </div>
        <ol className="flex flex-col gap-2 text-xs">
          {STEPS.map((step, index) => (
            <li key={step} className="flex gap-2">
              <span className="grid size-5 shrink-0 place-items-center rounded-full bg-primary-soft text-2xs font-bold text-primary-ink">
                {index + 1}
              </span>
              {step}
            </li>
          ))}
        </ol>
      </DialogContent>
    </Dialog>
  );
}
