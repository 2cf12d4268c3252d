import { DefaultErrorFallback } from '@/components/query-state/QueryStateBoundary';

interface Props {
  error: unknown;
  retry: () => unknown;
  /** What has failed; the error says why. */
  text?: string;
}

/** In place of all products. */
export const OverviewFailure = ({ error, retry, text }: Props) => (
  <div className="flex flex-col items-center gap-3 py-16">
    {text && <p className="text-muted-foreground">{text}</p>}
    <DefaultErrorFallback error={error} retry={() => void retry()} />
  </div>
);
