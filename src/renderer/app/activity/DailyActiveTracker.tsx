import { useEffect, useEffectEvent, useState } from 'react';
import { ANALYTICS_EVENTS } from '@/analytics/analytics-events';
import { dispatchAnalyticsEvent } from '@/analytics/product-events';
import { claimDaily } from './daily-claims';
import { type DwellEntry, rotateDwellToDate } from './page-dwell';
import { PageEngagement } from './page-engagement';
import { resolvePageKey } from './page-keys';
import { getMsUntilNextShanghaiRollover, shanghaiDateAt } from './shanghai-days';

const IDLE_CHECK_MS = 10_000;
const MIN_DWELL_REPORT_MS = 1000;
const INTERACTIONS = ['pointerdown', 'keydown', 'scroll'];

const { DAILY_ACTIVE, PAGE_DAILY_ACTIVE, PAGE_DAILY_DWELL } = ANALYTICS_EVENTS.engagement;

interface DailyActiveTrackerProps {
  pathname: string;
  platform: string;
  userId: string | undefined;
  /** The account check has ended, and somebody is signed in. */
  ready: boolean;
  extraProperties?: Readonly<Record<string, unknown>>;
}

/** Counts who uses the app on a day, which pages, and for how long. */
export function DailyActiveTracker(props: DailyActiveTrackerProps) {
  const { pathname, platform, userId, ready, extraProperties } = props;
  const [engagement] = useState(() => new PageEngagement());
  const pageKey = resolvePageKey(pathname);
  const page = { pageKey, userId };

  const send = useEffectEvent((event: Parameters<typeof dispatchAnalyticsEvent>[0], properties: object) =>
    dispatchAnalyticsEvent(event, {
      auth_state: 'authenticated',
      platform,
      ...extraProperties,
      ...properties,
    }),
  );
  const sendDwell = useEffectEvent((entries: readonly DwellEntry[]) => {
    for (const entry of entries) {
      if (entry.durationMs < MIN_DWELL_REPORT_MS) continue;
      send(PAGE_DAILY_DWELL, {
        page_key: entry.pageKey,
        duration_ms: entry.durationMs,
        daily_active_date: entry.date,
        user_id: entry.userId,
      });
    }
  });
  const reportDaily = useEffectEvent(() => {
    const { appDate, pageDate } = claimDaily(pageKey, userId);
    if (appDate) send(DAILY_ACTIVE, { daily_active_date: appDate });
    if (pageDate) send(PAGE_DAILY_ACTIVE, { page_key: pageKey, daily_active_date: pageDate });
  });

  const persist = useEffectEvent(() => sendDwell(engagement.persist(page)));
  const onInteraction = useEffectEvent(() => engagement.noteInteraction(page));
  const onIdleCheck = useEffectEvent(() => sendDwell(engagement.persistWhenIdle(page)));
  const onVisibility = useEffectEvent(() => {
    if (document.visibilityState === 'visible') {
      engagement.noteInteraction(page);
      reportDaily();
    } else {
      persist();
    }
  });
  const onRollover = useEffectEvent(() => {
    persist();
    sendDwell(rotateDwellToDate(shanghaiDateAt(Date.now())));
    if (document.visibilityState === 'visible') reportDaily();
  });

  useEffect(() => {
    if (!ready) return;
    sendDwell(rotateDwellToDate(shanghaiDateAt(Date.now())));
    const listening = new AbortController();
    const options = { signal: listening.signal, capture: true, passive: true };
    for (const event of INTERACTIONS) window.addEventListener(event, () => onInteraction(), options);
    document.addEventListener('visibilitychange', () => onVisibility(), options);
    window.addEventListener('pagehide', () => persist(), options);
    const idleCheck = setInterval(() => onIdleCheck(), IDLE_CHECK_MS);
    let rollover: ReturnType<typeof setTimeout>;
    const awaitRollover = () => {
      rollover = setTimeout(() => {
        onRollover();
        awaitRollover();
      }, getMsUntilNextShanghaiRollover(Date.now()));
    };
    awaitRollover();
    return () => {
      listening.abort();
      clearInterval(idleCheck);
      clearTimeout(rollover);
    };
  }, [ready]);

  useEffect(() => {
    if (!ready) return;
    reportDaily();
    engagement.begin({ pageKey, userId });
    return () => sendDwell(engagement.persist({ pageKey, userId }));
  }, [ready, pageKey, userId, engagement]);

  return null;
}
