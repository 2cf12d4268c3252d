import { useEffect, useEffectEvent, useState } from 'react';
import type { VolatilityChart } from '../smile/smile-charts';

type Resolver = () => Promise<VolatilityChart | undefined> | VolatilityChart | undefined;

/**
 * The large chart behind a card, built when it is opened and again whenever the card's chart has changed: it must not
 * stand at this morning's prices beside a card of now. Undefined while closed.
 */
export function useFullChart(chart: VolatilityChart, fullChart?: VolatilityChart, resolve?: Resolver) {
  const [opened, setOpened] = useState<{ full?: VolatilityChart; of: VolatilityChart } | null>(null);

  async function build(show: (next: NonNullable<typeof opened>) => void) {
    try {
      show({ full: await resolve?.(), of: chart });
    } catch (error) {
      console.warn('The large chart could not be built:', error);
    }
  }
  const isOld = opened !== null && opened.of !== chart;
  const renew = useEffectEvent(() => build((next) => setOpened((current) => current && next)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: every new chart is another try
  useEffect(() => {
    if (isOld) void renew();
  }, [isOld, chart]);

  return {
    shown: opened ? (opened.full ?? fullChart ?? chart) : undefined,
    open: () => void build(setOpened),
    close: () => setOpened(null),
  };
}
