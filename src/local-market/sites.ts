/**
 * The simulated brokers' trading lines. The service hands out one JSON text for each of them, which the app passes
 * on unread; the gateway reads the texts back.
 */

interface TradingCompany {
  id: string;
  name: string;
  websiteUrl: string;
  openAccountUrl: string;
}

export interface TradingSite {
  siteId: string;
  siteName: string;
  /**
   * Shared by the lines of one broker, so it does not tell sites apart; siteId does.
   */
  brokerId: string;
  company: TradingCompany;
  /** Whether the line is for practice alone. */
  isSimulation: boolean;
  /** Nobody answers there. */
  isDown?: boolean;
  /** Where orders go, and where quotes come from. */
  tradingFront: string;
  marketFront: string;
}

/**
 * The type check makes sure that each entry is a full TradingCompany, while the keys stay known,
 * so a name like COMPANIES.huacheng below is checked too.
 */
const COMPANIES = {
  huacheng: {
    id: 'grp_huacheng',
    name: '华宸期货',
    websiteUrl: 'https://www.example.com/huacheng',
    openAccountUrl: 'https://www.example.com/huacheng/open-account',
  },
  donglu: {
    id: 'grp_donglu',
    name: '东麓期货',
    websiteUrl: 'https://www.example.com/donglu',
    openAccountUrl: 'https://www.example.com/donglu/open-account',
  },
} as const satisfies Record<string, TradingCompany>;

/**
 * Sites of one company hold the same company object. findSites returns these very objects, in this
 * order, so a change to a result would change the list.
 */
export const SITES: readonly TradingSite[] = [
  {
    siteId: 'huacheng_sim',
    siteName: '华宸模拟',
    brokerId: '9001',
    company: COMPANIES.huacheng,
    isSimulation: true,
    tradingFront: 'tcp://sim.huacheng.example:41205',
    marketFront: 'tcp://sim.huacheng.example:41213',
  },
  {
    siteId: 'huacheng_telecom',
    siteName: '华宸电信一',
    brokerId: '9001',
    company: COMPANIES.huacheng,
    isSimulation: false,
    tradingFront: 'tcp://ct1.huacheng.example:41205',
    marketFront: 'tcp://ct1.huacheng.example:41213',
  },
  {
    siteId: 'huacheng_unicom',
    siteName: '华宸联通一',
    brokerId: '9001',
    company: COMPANIES.huacheng,
    isSimulation: false,
    tradingFront: 'tcp://cu1.huacheng.example:41205',
    marketFront: 'tcp://cu1.huacheng.example:41213',
  },
  {
    siteId: 'donglu_main',
    siteName: '东麓主席',
    brokerId: '9002',
    company: COMPANIES.donglu,
    isSimulation: false,
    tradingFront: 'tcp://td.donglu.example:52205',
    marketFront: 'tcp://md.donglu.example:52213',
  },
  {
    siteId: 'donglu_backup',
    siteName: '东麓备用',
    brokerId: '9002',
    company: COMPANIES.donglu,
    isSimulation: false,
    isDown: true,
    tradingFront: 'tcp://td2.donglu.example:52205',
    marketFront: 'tcp://md2.donglu.example:52213',
  },
];

export interface SiteFilter {
  /**
   * Compared with company.id, such as 'grp_donglu', not with brokerId.
   */
  companyIds: readonly string[];
  siteId: string;
  /**
   * False is a wish of its own: it admits the lines that are not for practice, while undefined
   * admits both kinds.
   */
  isSimulation: boolean | undefined;
}

/** Empty fields of the filter admit every site. */
export function findSites({ companyIds, siteId, isSimulation }: SiteFilter): TradingSite[] {
  // The conditions must hold together: company 'grp_huacheng' with an empty siteId and
  // isSimulation false gives huacheng_telecom and huacheng_unicom. isDown plays no part, so
  // donglu_backup is found too when it matches.
  return SITES.filter(
    (site) =>
      (companyIds.length === 0 || companyIds.includes(site.company.id)) &&
      (siteId === '' || site.siteId === siteId) &&
      (isSimulation === undefined || site.isSimulation === isSimulation),
  );
}

export const packSite = (site: TradingSite): string => JSON.stringify(site);

/**
 * Expects a text from packSite: the type is asserted without a check, and text that is not JSON
 * throws.
 */
export const unpackSite = (text: string): TradingSite => JSON.parse(text) as TradingSite;
