import type { CtpSite } from '@/ctp-trading/records/catalog';
import { minuteOfDay, weekdayOf } from '@/shared-core/clock';

/** The public practice lines: one keeps exchange hours, the other replays past quotes at any hour. */
const SIMNOW_REGULAR_ID = 'simnow';
const SIMNOW_AFTER_HOURS_ID = 'simnow_24';
const SIMNOW_COMPANY_ID = 'grp_simnow';

/** Collects the lines whose company the gateway does not know. */
const ORPHAN_COMPANY_ID = '__orphan__';

export const SIMNOW_24_HINT =
  'Simnow 7*24环境仅为用户提供历史模拟行情，不是真实连续盘面，不提供结算等其它服务。新注册用户需要等到第三个交易日才能使用7*24环境。';

export interface CompanySiteOption {
  readonly companyId: string;
  readonly companyName: string;
  readonly sites: readonly CtpSite[];
  readonly websiteUrl: string;
  readonly openAccountUrl: string;
}

export const isSimNowSiteId = (siteId: string) =>
  siteId === SIMNOW_REGULAR_ID || siteId === SIMNOW_AFTER_HOURS_ID;

export const isSimNow24SiteId = (siteId: string) => siteId === SIMNOW_AFTER_HOURS_ID;

const isSimNowCompanySite = (site: CtpSite) =>
  site.parentId === SIMNOW_COMPANY_ID || isSimNowSiteId(site.siteId);

/** The lines that one can log in to; the list holds their companies as well. */
export const loginSitesOf = (sites: readonly CtpSite[]) => sites.filter((site) => site.nodeType !== 'group');

/** Day session until 15:55, night session from 21:00, in Shanghai; holidays are not considered. */
export function isRegularTradingTime(now = Date.now()): boolean {
  const weekday = weekdayOf(now);
  if (weekday === 0 || weekday === 6) return false;
  const minute = minuteOfDay(now);
  return (minute >= 9 * 60 && minute <= 15 * 60 + 55) || minute >= 21 * 60;
}

export function pickSiteByTime(sites: readonly CtpSite[], now = Date.now()): CtpSite | undefined {
  const wanted = isRegularTradingTime(now) ? SIMNOW_REGULAR_ID : SIMNOW_AFTER_HOURS_ID;
  return sites.find((site) => site.siteId === wanted);
}

export function pickSiteIdForCompany(
  companyId: string,
  companySites: readonly CtpSite[],
  lastSiteId: string,
  now = Date.now(),
): string {
  const sites = loginSitesOf(companySites);
  const fitting = companyId === SIMNOW_COMPANY_ID ? pickSiteByTime(sites, now) : undefined;
  const site = fitting ?? sites.find(({ siteId }) => siteId === lastSiteId) ?? sites[0];
  return site?.siteId ?? '';
}

/** The line used last, except that of the practice lines the one that suits the hour is taken. */
export function pickDefaultLoginSiteId(
  allSites: readonly CtpSite[],
  lastSiteId: string,
  now = Date.now(),
): string {
  const sites = loginSitesOf(allSites);
  const last = sites.find(({ siteId }) => siteId === lastSiteId);
  const preferred = last ?? sites[0];
  if (!preferred || !isSimNowCompanySite(preferred)) return preferred?.siteId ?? '';
  return pickSiteIdForCompany(SIMNOW_COMPANY_ID, sites.filter(isSimNowCompanySite), lastSiteId, now);
}

export function buildCompanySiteOptions(sites: readonly CtpSite[]): CompanySiteOption[] {
  const lines = loginSitesOf(sites);
  const companies = sites.filter((site) => site.nodeType === 'group');
  const options = companies.map((company) => ({
    companyId: company.siteId,
    companyName: company.siteName,
    sites: lines.filter((site) => site.parentId === company.siteId),
    websiteUrl: httpLink(company.websiteUrl),
    openAccountUrl: httpLink(company.openAccountUrl),
  }));
  const known = new Set(companies.map(({ siteId }) => siteId));
  options.push({
    companyId: ORPHAN_COMPANY_ID,
    companyName: '其他',
    sites: lines.filter((site) => !site.parentId || !known.has(site.parentId)),
    websiteUrl: '',
    openAccountUrl: '',
  });
  return options.filter((option) => option.sites.length > 0);
}

/** The company of the chosen line; the first as long as none is chosen. */
export function findCompanyOfSite(
  companies: readonly CompanySiteOption[],
  siteId: string,
): CompanySiteOption | undefined {
  return companies.find(({ sites }) => sites.some((site) => site.siteId === siteId)) ?? companies[0];
}

export function formatSiteOptionLabel({
  siteName,
  brokerId,
}: Pick<CtpSite, 'siteName' | 'brokerId'>): string {
  return brokerId ? `${siteName} [${brokerId}]` : siteName;
}

/** The address in its normal form; empty when it is none that a browser should open. */
export function httpLink(value = ''): string {
  if (!URL.canParse(value)) return '';
  const { protocol, href } = new URL(value);
  return protocol === 'http:' || protocol === 'https:' ? href : '';
}
