/*
 * Tells how to use the surface until the user closes the hint, and then leaves a small button that
 * brings it back. The choice is kept in the component's state alone, so the hint is open again
 * after a new mount.
 */
import { Info, X } from 'lucide-react';
import { useState } from 'react';
import { Button } from '@/ui/Button';

export function InteractionHint() {
  const [isVisible, setVisible] = useState(true);
  if (!isVisible) {
    return (
      <Button
        size="xs"
        variant="outline"
        className="absolute bottom-2 left-2"
        onClick={() => setVisible(true)}
      >
        显示操作提示
      </Button>
    );
  }
  return (
    <div
      role="alert"
      className="absolute top-2 left-1/2 flex w-max max-w-[calc(100%-1rem)] -translate-x-1/2 items-center gap-1.5 rounded-md border bg-popover py-1 pr-1 pl-2 text-popover-foreground"
    >
      <Info className="size-3.5 shrink-0 text-muted-foreground" />
      鼠标悬停查看数值，拖拽可旋转视角
      <Button size="icon-xs" variant="ghost" aria-label="关闭提示" onClick={() => setVisible(false)}>
        <X />
      </Button>
    </div>
  );
}
