import type { GatewayData } from '@/gateway-protocol/message';
import { hashOf, uniformAt } from '../../market/random-stream';
import type { TradingSite } from '../../sites';
import type { TradingSession } from '../session/trading-session';
import { pause } from './pause';
import type { Handlers } from './reply';

/** A front that has not answered by then is taken for dead. */
const TIMEOUT_MS = 1500;

/** The brokers' trading lines, and how fast they answer. */
export function createSiteHandlers(
  sites: readonly TradingSite[],
  session: TradingSession,
): Handlers<'site.list' | 'site.probe'> {
  let isProbing = false;
  return {
    'site.list': (_data, reply) => {
      const site_id = session.status.siteId || (sites[0]?.siteId ?? '');
      reply.ack({ site_id, sites: siteRows(sites) });
    },
    'site.probe': async ({ site_ids: wanted }, reply) => {
      if (isProbing) {
        reply.refuse({ code: 'PROBE_IN_PROGRESS', message: '正在测速' });
        return;
      }
      isProbing = true;
      const rows = sites.filter(({ siteId }) => !Array.isArray(wanted) || wanted.includes(siteId)).map(probe);
      await pause(Math.max(0, ...rows.flatMap((row) => [row.td_latency_ms, row.md_latency_ms])));
      isProbing = false;
      reply.ack({ sites: rows });
    },
  };
}

/** Every company, followed by its lines. */
function siteRows(sites: readonly TradingSite[]): GatewayData[] {
  const companies = new Map(sites.map((site) => [site.company.id, site]));
  return [...companies.values()].flatMap(({ company, brokerId }) => [
    {
      site_id: company.id,
      site_name: company.name,
      broker_id: brokerId,
      node_type: 'group',
      parent_id: '',
      website_url: company.websiteUrl,
      open_account_url: company.openAccountUrl,
    },
    ...sites
      .filter((site) => site.company.id === company.id)
      .map((site) => ({
        site_id: site.siteId,
        site_name: site.siteName,
        broker_id: site.brokerId,
        node_type: 'site',
        parent_id: company.id,
      })),
  ]);
}

function probe({ siteId, siteName, tradingFront, marketFront, isDown }: TradingSite) {
  const latency = (front: string) => 6 + Math.round(40 * uniformAt(hashOf(front), Date.now()));
  return {
    site_id: siteId,
    site_name: siteName,
    td_address: tradingFront,
    md_address: marketFront,
    td_status: isDown ? 'timeout' : 'ok',
    md_status: isDown ? 'timeout' : 'ok',
    td_latency_ms: isDown ? TIMEOUT_MS : latency(tradingFront),
    md_latency_ms: isDown ? TIMEOUT_MS : latency(marketFront),
  };
}
