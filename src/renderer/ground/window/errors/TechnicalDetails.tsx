interface TechnicalDetailsProps {
  errorId: string | null;
  summary: string;
  timestamp: Date;
  path: string | undefined;
}

/** What support asks for. */
export function TechnicalDetails({ errorId, summary, timestamp, path }: TechnicalDetailsProps) {
  const rows = [
    ['错误编号', errorId],
    ['错误信息', summary],
    ['发生时间', timestamp.toLocaleString('zh-CN', { hour12: false })],
    ['页面路径', path],
  ] as const;
  return (
    <dl className="grid w-full grid-cols-[auto_1fr] gap-x-4 gap-y-1 rounded-md border border-border bg-card px-4 py-3 text-left select-text">
      {rows.map(
        ([label, value]) =>
          value && (
            <div key={label} className="contents">
              <dt className="text-muted-foreground">{label}</dt>
              <dd className="min-w-0 font-mono text-2xs leading-4.5 break-words">{value}</dd>
            </div>
          ),
      )}
    </dl>
  );
}
