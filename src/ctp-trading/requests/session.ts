export interface SiteProbeSite {
  readonly siteId: string;
  readonly siteName: string;
  readonly tdAddress: string;
  readonly mdAddress: string;
  /** "ok" when the front was reached, "timeout", or another word for a failure. */
  readonly tdStatus: string;
  readonly mdStatus: string;
  readonly tdLatencyMs?: number;
  readonly mdLatencyMs?: number;
}

export interface SiteProbeResult {
  readonly success: boolean;
  readonly sites: readonly SiteProbeSite[];
  readonly errorCode: string;
  readonly errorMessage: string;
}

export interface SettlementHistoryResult {
  readonly success: boolean;
  readonly content: string;
  readonly errorMessage: string;
}

export interface LoginInput {
  readonly userId: string;
  readonly password: string;
  readonly siteId: string;
  /** Whether the gateway also starts the market-data side; it does when absent. */
  readonly startMd?: boolean;
}

export type LoginAccount = Pick<LoginInput, 'siteId' | 'userId'>;

/** Brokers give the same number to different people, and to a practice account beside the real one. */
export const accountKey = ({ siteId, userId }: LoginAccount): string => `${siteId}|${userId}`;

export interface ChangePasswordInput {
  readonly userId: string;
  readonly oldPassword: string;
  readonly newPassword: string;
  readonly siteId: string;
}
