import { cn } from '@/ui/cn';

const TONES = {
  error: 'border-destructive/35 bg-destructive-soft text-destructive',
  warning: 'border-warning/35 bg-warning-soft text-warning',
  info: 'border-primary-ink/35 bg-primary-soft text-primary-ink',
} as const;

type ErrorBannerProps = { message: string; variant?: keyof typeof TONES; className?: string };

export function ErrorBanner({ message, variant = 'error', className }: ErrorBannerProps) {
  return (
    <div role="alert" className={cn('rounded-md border px-3 py-2 wrap-anywhere', TONES[variant], className)}>
      {message}
    </div>
  );
}
