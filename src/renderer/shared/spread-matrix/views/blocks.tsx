/*
 * Provides the small stateless blocks from which the spread views are built: notices, captions, a
 * percentile meter, the colour legend, a banner and a captioned figure. They take finished texts
 * or nodes and leave formatting to their callers. The meter and the legend place things in percent
 * of their own width, so they fit any container. In the legend, labels at 0 and 100 are shifted by
 * 0% and 100% of their own width to stay within the bar, and those between are centred on their
 * place.
 */
import type { ReactNode } from 'react';
import { heatLegendItems, heatLegendWords } from '../rules/position-bands';

/** Small parts of which the pages about spreads are made. */

export const DetailLoading = ({ children }: { children: ReactNode }) => (
  <p role="status" className="px-3 py-8 text-center text-muted-foreground">
    {children}
  </p>
);

/**
 * A div, so it may hold block content; the callout and the eyebrow are paragraphs and take inline
 * content alone.
 */
export const DetailNotice = ({ children }: { children: ReactNode }) => (
  <div className="rounded-md border px-3 py-2 text-xs text-muted-foreground">{children}</div>
);

export const SpreadCallout = ({ children }: { children: ReactNode }) => (
  <p className="border-l-2 border-primary-ink bg-muted px-3 py-1.5 text-xs text-muted-foreground">
    {children}
  </p>
);

export const SpreadEyebrow = ({ children }: { children: ReactNode }) => (
  <p className="text-2xs text-muted-foreground">{children}</p>
);

interface MeterProps {
  /**
   * On a scale of 0 to 100, as it is used unchanged as the left offset: 25 puts the mark a quarter
   * of the way along. Null and undefined leave the bar without a mark, while 0 draws one at the
   * left end.
   */
  percentile?: number | null | undefined;
  lowLabel: string;
  midLabel: string;
  highLabel: string;
}

/** Where between its lowest and highest a value stands. */
export const PercentileMeter = ({ percentile, lowLabel, midLabel, highLabel }: MeterProps) => (
  <div>
    <div className="relative h-1.5 rounded-full bg-linear-to-r from-chart-2 via-card to-chart-5">
      {percentile !== null && percentile !== undefined && (
        <span
          aria-hidden="true"
          className="absolute -inset-y-1 w-0.5 -translate-x-1/2 rounded-full bg-foreground"
          style={{ left: `${percentile}%` }}
        />
      )}
    </div>
    <div className="mt-1.5 grid grid-cols-3 text-2xs text-muted-foreground">
      <span>{lowLabel}</span>
      <span className="text-center">{midLabel}</span>
      <span className="text-right">{highLabel}</span>
    </div>
  </div>
);

/** What the colours of the tiles mean. */
export const HeatLegend = ({ label }: { label: string }) => (
  <div role="img" aria-label={`${label}：${heatLegendWords}`} className="w-52">
    <span className="sr-only">{label}</span>
    <div className="h-1.5 rounded-full bg-linear-to-r from-down via-card to-up" />
    <div className="relative mt-1 h-4 text-2xs text-muted-foreground">
      {heatLegendItems.map(({ shortWord, at }) => (
        <span
          key={shortWord}
          className="absolute whitespace-nowrap"
          style={{ left: `${at}%`, translate: `-${at === 0 || at === 100 ? at : 50}%` }}
        >
          {shortWord}
        </span>
      ))}
    </div>
  </div>
);

interface BannerProps {
  eyebrow: ReactNode;
  title: ReactNode;
  subtitle: ReactNode;
  /**
   * Stands at the far side of the banner and wraps below the text when the row is too narrow. Left
   * out, it takes no room.
   */
  aside?: ReactNode;
}

/** Says in a sentence what the figures below it mean. */
export const DetailReadingBanner = ({ eyebrow, title, subtitle, aside }: BannerProps) => (
  <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2 rounded-lg border border-primary-ink/35 bg-primary-soft px-3 py-2.5">
    <div className="min-w-0">
      <p className="text-2xs text-primary-ink">{eyebrow}</p>
      <p className="text-lg font-semibold">{title}</p>
      <p className="text-xs text-muted-foreground">{subtitle}</p>
    </div>
    {aside}
  </div>
);

/**
 * Exported because SpreadFigures lets its caller supply the whole first figure in this shape.
 */
export interface FigureProps {
  caption: string;
  value: ReactNode;
  note: ReactNode;
}

/**
 * Gives one term with two descriptions, grouped in a div. That is valid HTML only directly inside
 * a dl, so the caller has to provide the list.
 */
export const DetailFigure = ({ caption, value, note }: FigureProps) => (
  <div className="min-w-0 px-3 py-2">
    <dt className="text-2xs text-muted-foreground">{caption}</dt>
    <dd className="font-mono text-base font-semibold">{value}</dd>
    <dd className="text-2xs text-muted-foreground">{note}</dd>
  </div>
);
