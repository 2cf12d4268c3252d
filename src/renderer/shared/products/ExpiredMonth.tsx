import { CircleAlertIcon } from 'lucide-react';

/** In place of a page's contents: nothing can be built on a month that is over. */
export const ExpiredMonth = ({ advice }: { advice: string }) => (
  <section className="m-auto flex flex-col items-center gap-2 p-6 text-center">
    <CircleAlertIcon
      aria-hidden="true"
      className="size-12 rounded-full bg-muted p-2.5 text-muted-foreground"
    />
    <h1 className="text-base font-semibold">该月份已过期</h1>
    <p className="text-muted-foreground">{advice}</p>
  </section>
);
