/*
 * Turns the gateway's site list and its probe reports into records. Ids and names go through
 * readText, while optional fields are left out where they mean nothing for the row. A full probe
 * result gets its rows from the same mapper that is exported for bare rows.
 */
import type { CtpSite } from '@/ctp-trading/records/catalog';
import type { SiteProbeResult, SiteProbeSite } from '@/ctp-trading/requests/session';
import type { GatewayData } from '@/gateway-protocol/message';
import {
  present,
  readError,
  readFlag,
  readOptionalNumber,
  readRecords,
  readText,
} from '@/gateway-protocol/read-values';

export function mapSites(data: GatewayData): CtpSite[] {
  return readRecords(data.sites).map((row) => {
    const nodeType = row.node_type;
    const isGroup = nodeType === 'group';
    // isCurrent compares the raw ids: a row with the number 7 is not current in a frame that names
    // '7', though both read as '7'.
    return {
      siteId: readText(row.site_id),
      siteName: readText(row.site_name),
      brokerId: readText(row.broker_id),
      isCurrent: row.site_id === data.site_id,
      ...present({
        nodeType: isGroup || nodeType === 'site' ? nodeType : undefined,
        parentId: readText(row.parent_id) || undefined,
        websiteUrl: (isGroup && readText(row.website_url)) || undefined,
        openAccountUrl: (isGroup && readText(row.open_account_url)) || undefined,
      }),
    };
  });
}

export function mapSiteProbeResult(data: GatewayData): SiteProbeResult {
  const success = readFlag(data.success);
  // An error that comes along with a success is dropped, so the texts are empty then.
  const error = success ? { errorCode: '', errorMessage: '' } : readError(data);
  return { success, sites: mapSiteProbeSites(data.sites), ...error };
}

export function mapSiteProbeSites(sites: unknown): SiteProbeSite[] {
  return readRecords(sites).map((row) => {
    const tdStatus = readText(row.td_status).trim().toLowerCase();
    const mdStatus = readText(row.md_status).trim().toLowerCase();
    // A latency counts only beside the status 'ok': a timeout after 3000 ms gets no mdLatencyMs.
    return {
      siteId: readText(row.site_id),
      siteName: readText(row.site_name),
      tdAddress: readText(row.td_address),
      mdAddress: readText(row.md_address),
      tdStatus,
      mdStatus,
      ...present({
        tdLatencyMs: tdStatus === 'ok' ? readOptionalNumber(row.td_latency_ms) : undefined,
        mdLatencyMs: mdStatus === 'ok' ? readOptionalNumber(row.md_latency_ms) : undefined,
      }),
    };
  });
}
