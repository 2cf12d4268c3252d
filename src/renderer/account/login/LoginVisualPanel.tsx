import { FloatingPaths } from './FloatingPaths';

export function LoginVisualPanel() {
  return (
    <div className="relative flex flex-col justify-end overflow-hidden border-r border-border bg-background p-7">
      <div className="absolute inset-0 mask-b-from-60% mask-b-to-95%">
        <FloatingPaths position={1} />
        <FloatingPaths position={-1} />
      </div>
      <p className="relative text-xl font-semibold tracking-wide">重新定义你的交易方式</p>
    </div>
  );
}
