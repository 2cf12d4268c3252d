import { useEffect, useState } from 'react';
import type { SiteProbeResult, SiteProbeSite } from '@/ctp-trading/requests/session';

export type ProbeSites = (siteIds: readonly string[]) => Promise<SiteProbeResult>;

export type SiteProbe = ReturnType<typeof useSiteProbe>;

const FAILED: SiteProbeResult = {
  success: false,
  sites: [],
  errorCode: 'PROCESSING_ERROR',
  errorMessage: '',
};

/** Measures the sites each time it is switched on. What an earlier measuring brought stays until there is more. */
export function useSiteProbe(isOn: boolean, siteIds: readonly string[], probeSites: ProbeSites) {
  const [rows, setRows] = useState<readonly SiteProbeSite[]>([]);
  const [measuredIds, setMeasuredIds] = useState(siteIds);
  const [isProbing, setIsProbing] = useState(false);
  const [errorCode, setErrorCode] = useState('');
  const [round, setRound] = useState(0);

  if (measuredIds !== siteIds) {
    setMeasuredIds(siteIds);
    setRows([]);
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: another round measures anew
  useEffect(() => {
    if (!isOn) return;
    let isCurrent = true;
    setIsProbing(true);
    setErrorCode('');
    probeSites(siteIds)
      .catch(() => FAILED)
      .then((result) => {
        if (!isCurrent) return;
        const measured = result.sites.filter(({ siteId }) => siteIds.includes(siteId));
        setIsProbing(false);
        if (result.success || measured.length > 0) setRows(measured);
        if (!result.success) setErrorCode(result.errorCode || FAILED.errorCode);
      });
    return () => {
      isCurrent = false;
    };
  }, [isOn, siteIds, probeSites, round]);

  return { rows, isProbing, errorCode, probeAgain: () => setRound((count) => count + 1) };
}
