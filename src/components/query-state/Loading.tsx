import { cn } from '@/ui/cn';
import { Spinner } from '@/ui/Spinner';
import { useStillDecoration } from '../decorative/use-still-decoration';

type LoadingProps = { text?: string; size?: 'sm' | 'md' | 'lg'; className?: string };

/** A spinner in the middle of the area that is waited for. */
export function Loading({ text, size = 'md', className }: LoadingProps) {
  return (
    <div
      role={text ? 'status' : undefined}
      className={cn('flex size-full items-center justify-center gap-2 py-8', className)}
    >
      <Spinner size={size} aria-hidden={text ? true : undefined} />
      {text && <span className="text-base text-muted-foreground">{text}</span>}
    </div>
  );
}

/** Covers a chart until its first drawing stands; left out of shared pictures. */
export function ChartLoading() {
  // Without a graphics card each frame of a blurred chart takes so long that the chart itself comes late.
  const isSharp = useStillDecoration();
  return (
    <div
      role="status"
      data-share-exclude=""
      className={cn(
        'absolute inset-0 z-10 flex flex-col items-center justify-center gap-2 bg-card/70',
        !isSharp && 'backdrop-blur-sm',
      )}
    >
      <Spinner aria-hidden="true" />
      <p>图表加载中...</p>
      <p className="text-2xs text-muted-foreground">首次加载可能需要几秒钟</p>
    </div>
  );
}
