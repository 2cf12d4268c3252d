interface Props {
  leftLabel: string;
  rightLabel: string;
  left: number;
  right: number;
}

/** How many rise, against how many fall. */
export function SplitBar({ leftLabel, rightLabel, left, right }: Props) {
  const total = left + right;
  return (
    <div className="flex flex-col gap-1">
      <div className="flex justify-between">
        <span className="text-up">
          {leftLabel} {left}
        </span>
        <span className="text-down">
          {rightLabel} {right}
        </span>
      </div>
      <div className="flex h-1.5 overflow-hidden rounded-full bg-secondary">
        {total > 0 && (
          <>
            <span className="bg-up" style={{ width: `${(left / total) * 100}%` }} />
            <span className="bg-down" style={{ width: `${(right / total) * 100}%` }} />
          </>
        )}
      </div>
    </div>
  );
}
