import { X } from 'lucide-react';

interface LoginCloseButtonProps {
  disabled?: boolean;
  hidden?: boolean;
  onClose(): void;
}

export function LoginCloseButton({ disabled, hidden, onClose }: LoginCloseButtonProps) {
  if (hidden) return null;
  return (
    <button
      type="button"
      aria-label="关闭窗口"
      disabled={disabled}
      onClick={onClose}
      className="[app-region:no-drag] absolute top-0 right-0 z-10 flex h-9 w-11 items-center justify-center text-muted-foreground transition-colors hover:bg-destructive-fill hover:text-on-fill"
    >
      <X className="size-4" />
    </button>
  );
}
