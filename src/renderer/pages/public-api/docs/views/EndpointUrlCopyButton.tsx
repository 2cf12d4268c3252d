/*
 * Copies an endpoint's address and shows a tick for a moment after the copy succeeds.
 */
import { CheckIcon, ClipboardIcon } from 'lucide-react';
import { useEffect, useState } from 'react';
import { Button } from '@/ui/Button';
import { copyTextToClipboard } from '../../access/copy-text';

const CONFIRMED_MS = 1_500;

export function EndpointUrlCopyButton({ url }: { url: string }) {
  // A count rather than a flag: a second copy changes the effect's dependency, which clears the
  // old timer and starts the full 1.5 seconds again.
  const [copies, setCopies] = useState(0);
  useEffect(() => {
    if (!copies) return;
    const timer = setTimeout(() => setCopies(0), CONFIRMED_MS);
    return () => clearTimeout(timer);
  }, [copies]);

  const label = copies ? '已复制' : '复制接口地址';
  return (
    <Button
      variant="ghost"
      size="icon-xs"
      aria-label={label}
      title={label}
      onClick={async () => {
        if (await copyTextToClipboard(url)) setCopies((count) => count + 1);
      }}
    >
      {copies ? <CheckIcon className="text-down" /> : <ClipboardIcon />}
    </Button>
  );
}
