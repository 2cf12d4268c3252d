interface Props {
  value: string;
  label: string;
  color: string;
}

/** A figure above its name. */
export const Metric = ({ value, label, color }: Props) => (
  <div className="flex min-w-0 flex-col items-center rounded-md bg-muted/60 px-1 py-1 text-center">
    <b className="text-sm tabular-nums" style={{ color }}>
      {value}
    </b>
    <span className="text-2xs text-muted-foreground">{label}</span>
  </div>
);
