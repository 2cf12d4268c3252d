import { useEffect, useState } from 'react';
import { DATA_SOURCES } from '@/http/live/live-contract';
import type { TradingHours } from '@/shared-core/calendar/trading-hours';
import { MINUTE_MS } from '@/shared-core/clock';
import { buildOptionChainDataviewFilter } from '@/shared-realtime/chain-filters';
import { useRealtimeContext } from '@/shared-realtime/realtime-context';
import { equals } from '@/shared-realtime/subscription-filter';
import { everySecond } from '../../../ground/window/second-hand';
import type { LightChartSymbol } from '../page-contract';

/** Volatilities come every few seconds, also when nobody trades. */
const SILENCE_MS = MINUTE_MS;

/** Whether nothing live has been heard of the month for a minute, although its market is open. */
export function useSilence({ profile, expiry }: LightChartSymbol, hours: TradingHours | undefined): boolean {
  const { subscribe } = useRealtimeContext();
  const [isSilent, setIsSilent] = useState(false);
  useEffect(() => {
    if (!hours) return;
    let heardAt = Date.now();
    const hear = () => {
      heardAt = Date.now();
    };
    const volatilities = { sym: equals(profile.symbolId), exp: equals(expiry) };
    const stops = [
      subscribe(DATA_SOURCES.DATAVIEW, buildOptionChainDataviewFilter(profile, expiry), hear),
      subscribe(DATA_SOURCES.FITTERPORT, volatilities, hear),
      everySecond(() => {
        const now = Date.now();
        const session = hours.sessionAt(now);
        const isOpen = session !== null && now < session.end;
        setIsSilent(isOpen && now - Math.max(heardAt, session.start) > SILENCE_MS);
      }),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, [subscribe, profile, expiry, hours]);
  return isSilent;
}
