export function LoadingRing() {
  return (
    <span className="block size-4 animate-spin rounded-full border-2 border-current border-t-transparent motion-reduce:animate-none" />
  );
}
