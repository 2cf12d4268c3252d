import { CheckIcon, CopyIcon, LinkIcon } from 'lucide-react';
import { type MouseEvent, useEffect, useState } from 'react';
import { cn } from '@/ui/cn';
import { WEB_ORIGIN } from '../../../ground/window/web-origin';
import { SHARE_CARD_WIDTH } from './ShareCard';
import { formatShareDisplayUrl } from './share-url';
import type { ShareOutcome } from './track-share';

const CHECK_MARK_MS = 1500;

function selectAll({ currentTarget }: MouseEvent<HTMLElement>): void {
  window.getSelection()?.selectAllChildren(currentTarget);
}

interface Props {
  url: string;
  disabled?: boolean;
  onCopied?: (result: { outcome: ShareOutcome }) => void;
}

/** The link of what is shared, and the button that copies it. */
export function ShareUrlBar({ url, disabled = false, onCopied }: Props) {
  const [isCopied, setIsCopied] = useState(false);
  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setIsCopied(false), CHECK_MARK_MS);
    return () => clearTimeout(timer);
  }, [isCopied]);

  const copy = async () => {
    try {
      await navigator.clipboard.writeText(url);
    } catch {
      return onCopied?.({ outcome: 'failed' });
    }
    setIsCopied(true);
    onCopied?.({ outcome: 'success' });
  };
  const Icon = isCopied ? CheckIcon : CopyIcon;
  return (
    <div
      className={cn(
        'flex h-11 w-full shrink-0 items-center gap-2 rounded-lg border border-on-fill/20 bg-on-fill/12 pr-1.5 pl-3',
        'text-on-fill backdrop-blur-xl select-none',
        disabled && 'opacity-50',
      )}
      style={{ maxWidth: SHARE_CARD_WIDTH }}
    >
      <LinkIcon className="size-4 shrink-0" aria-hidden="true" />
      {/* biome-ignore lint/a11y/noStaticElementInteractions: a shortcut for selecting text */}
      <span className="min-w-0 flex-1 truncate text-sm select-text" onDoubleClick={selectAll}>
        {formatShareDisplayUrl(url, WEB_ORIGIN)}
      </span>
      <button
        type="button"
        disabled={disabled}
        onClick={copy}
        className="flex h-8 items-center gap-1.5 rounded-md px-2.5 text-xs hover:bg-on-fill/15"
      >
        <Icon className="size-4" aria-hidden="true" />
        分享连接
      </button>
    </div>
  );
}
