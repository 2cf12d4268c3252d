import { Bookmark } from 'lucide-react';
import { cn } from '@/ui/cn';
import { LoginButton } from './LoginButton';

interface LoginRequiredEmptyStateProps {
  /** What signing in unlocks on this page. */
  description: string;
  className?: string;
  contentClassName?: string;
}

/** Stands in for content that needs a signed-in account. */
export function LoginRequiredEmptyState({
  description,
  className,
  contentClassName,
}: LoginRequiredEmptyStateProps) {
  return (
    <div className={cn('flex size-full items-center justify-center p-6', className)}>
      <div className={cn('flex max-w-72 flex-col items-center gap-3 text-center', contentClassName)}>
        <Bookmark className="size-6 text-muted-foreground" aria-hidden />
        <h2 className="text-base font-semibold">请先登录</h2>
        <p className="text-xs text-muted-foreground">{description}</p>
        <LoginButton />
      </div>
    </div>
  );
}
