import { FloatingPaths } from './FloatingPaths';

export function LoginVisualPanel() {
  return (
    <div className="relative flex flex-col justify-end overflow-hidden border-r border-border bg-background p-7">
      <FloatingPaths position={1} />
      <FloatingPaths position={-1} />
      {/* Lets the curves fade out behind the words. A mask would do the same at many times the cost per frame. */}
      <div className="pointer-events-none absolute inset-x-0 bottom-0 h-2/5 bg-linear-to-t from-background from-15% to-transparent" />
      <p className="relative text-xl font-semibold tracking-wide">重新定义你的交易方式</p>
    </div>
  );
}
