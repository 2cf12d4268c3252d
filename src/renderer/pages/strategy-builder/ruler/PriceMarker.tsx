interface Props {
  /** From the ruler's left end. */
  x: number;
  onCentre: () => void;
}

/** Where the underlying stands now. */
export const PriceMarker = ({ x, onCentre }: Props) => (
  <div
    className="pointer-events-none absolute top-9 z-4 h-13 border-l border-dashed border-primary-ink"
    style={{ left: x }}
  >
    <button
      type="button"
      aria-label="将最新价居中"
      className="pointer-events-auto absolute top-0 left-0 -translate-x-1/2 rounded-xs bg-background px-1 text-2xs leading-3 whitespace-nowrap text-primary-ink"
      onClick={onCentre}
    >
      最新价
    </button>
  </div>
);
