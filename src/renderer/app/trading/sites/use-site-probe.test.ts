// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import type { SiteProbeResult, SiteProbeSite } from '@/ctp-trading/requests/session';
import { useSiteProbe } from './use-site-probe';

afterEach(cleanup);

const SITE_IDS = ['a', 'b'];
const measured = (tdLatencyMs: number, ...siteIds: string[]): SiteProbeResult => ({
  success: true,
  sites: siteIds.map((siteId) => ({ siteId, tdStatus: 'ok', tdLatencyMs }) as SiteProbeSite),
  errorCode: '',
  errorMessage: '',
});

it('keeps what was measured until there is more, and leaves late answers alone', async () => {
  const answers: ((result: SiteProbeResult) => void)[] = [];
  const probeSites = () => new Promise<SiteProbeResult>((resolve) => answers.push(resolve));
  const { result, rerender } = renderHook(({ isOn }) => useSiteProbe(isOn, SITE_IDS, probeSites), {
    initialProps: { isOn: true },
  });
  const latencies = () => result.current.rows.map(({ tdLatencyMs }) => tdLatencyMs);
  const answer = (index: number, probe: SiteProbeResult) => act(async () => answers[index]?.(probe));

  await answer(0, measured(10, 'a', 'b', 'other'));
  expect(latencies()).toEqual([10, 10]);
  rerender({ isOn: false });
  rerender({ isOn: true });
  expect(result.current).toMatchObject({ isProbing: true, rows: [{}, {}] });

  act(() => result.current.probeAgain());
  await answer(1, measured(20, 'a'));
  expect(latencies()).toEqual([10, 10]);
  await answer(2, { ...measured(0), success: false, errorCode: 'TIMEOUT' });
  expect(result.current).toMatchObject({ isProbing: false, errorCode: 'TIMEOUT', rows: [{}, {}] });
});
