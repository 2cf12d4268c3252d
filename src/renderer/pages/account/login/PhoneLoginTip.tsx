import { Info, X } from 'lucide-react';
import { useState } from 'react';
import { dismissTip, isTipDismissed } from './login-tip';

/** Says which account is meant, until the user has read it once. */
export function PhoneLoginTip({ storageKey }: { storageKey: string }) {
  const [dismissed, setDismissed] = useState(() => isTipDismissed(storageKey));
  if (dismissed) return null;
  return (
    <div className="flex items-center gap-2 rounded-md bg-primary-soft py-1.5 pr-1.5 pl-2.5 text-primary-ink">
      <Info className="size-3.5 shrink-0" />
      <span className="flex-1">请使用 Quorvane 手机号登录</span>
      <button
        type="button"
        aria-label="关闭提示"
        className="flex size-5 items-center justify-center rounded-sm hover:bg-primary/15"
        onClick={() => {
          dismissTip(storageKey);
          setDismissed(true);
        }}
      >
        <X className="size-3.5" />
      </button>
    </div>
  );
}
