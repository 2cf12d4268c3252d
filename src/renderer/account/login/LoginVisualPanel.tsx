import { FloatingPaths } from './FloatingPaths';

export function LoginVisualPanel() {
  return (
    <div className="relative flex flex-col justify-end overflow-hidden border-r border-border bg-background p-7">
      <FloatingPaths position={1} />
      <FloatingPaths position={-1} />
      <p className="relative text-xl font-semibold tracking-wide">重新定义你的交易方式</p>
    </div>
  );
}
