/*
 * Brings product usage from the pages to the usage client. Most events travel as a window event to
 * the bridge, which checks the name and adds the runtime context; a completed signup is captured
 * directly and carries only its own properties. The bridge must be installed first, because events
 * dispatched earlier are not heard. For a CTP login the start is marked first, and its source is
 * still known when success is reported.
 */
import { ANALYTICS_EVENTS, type AnalyticsEventName, isAnalyticsEventName } from './analytics-events';
import { captureAnalyticsEvent, type EventProperties, identifyAnalyticsUser } from './product-analytics';
import { readRuntimeContext } from './runtime-context';

/** The window's event on which pages say what was used. */
const ANALYTICS_BROWSER_EVENT = 'quorvane:analytics-event';

export function dispatchAnalyticsEvent(eventName: AnalyticsEventName, properties?: EventProperties): void {
  window.dispatchEvent(new CustomEvent(ANALYTICS_BROWSER_EVENT, { detail: { eventName, properties } }));
}

/**
 * Each call adds another listener and would send every event once more, so it relies on the single
 * start in `initTarvikObservability`.
 */
export function installProductEventBridge(): void {
  window.addEventListener(ANALYTICS_BROWSER_EVENT, (event) => {
    // A window event without detail would otherwise fail at the destructuring.
    const { eventName, properties } = (event as CustomEvent).detail ?? {};
    if (!isAnalyticsEventName(eventName)) return;
    // The event's own properties come last and win over context of the same name, such as
    // `platform`.
    captureAnalyticsEvent(eventName, { ...readRuntimeContext(), ...properties });
  });
}

const { growth, tarvikCore } = ANALYTICS_EVENTS;

export interface SignupCompleted {
  userId: string;
  platform: string;
  hasInvitationCode: boolean;
  inviterId?: string | number | null;
  hasShareInvite?: boolean;
  signupChannel?: string;
  shareKind?: string;
  returnPath?: string;
}

export function trackSignupCompleted(input: SignupCompleted): void {
  const userId = input.userId.trim();
  if (!userId) return;
  // Identified first, so that the event that follows already belongs to the new user; the client
  // handles both in this order.
  identifyAnalyticsUser(userId);
  captureAnalyticsEvent(growth.SIGNUP_COMPLETED, {
    platform: input.platform,
    user_id: userId,
    has_invitation_code: input.hasInvitationCode,
    inviter_id: input.inviterId,
    has_share_invite: input.hasShareInvite ?? false,
    signup_channel: input.signupChannel ?? 'organic',
    share_kind: input.shareKind,
    return_path: input.returnPath,
  });
}

export function trackTarvikLoginSucceeded(properties: { method: string; duration_ms?: number }): void {
  dispatchAnalyticsEvent(tarvikCore.LOGIN_SUCCEEDED, properties);
}

let ctpLogin: { source: string; startedAt: number | null } | null = null;

export function markCtpLoginStarted(source: string): void {
  ctpLogin = { source, startedAt: performance.now() };
}

/** How long the CTP login took, once; nothing when no start was marked. */
export function consumeCtpLoginDurationMs(): number | undefined {
  if (!ctpLogin || ctpLogin.startedAt === null) return undefined;
  const duration = Math.round(performance.now() - ctpLogin.startedAt);
  // Only the time is cleared. The source stays, because `trackTarvikCtpLoginSucceeded` reads it
  // afterwards.
  ctpLogin.startedAt = null;
  return duration;
}

export function trackTarvikCtpLoginSucceeded(properties: { duration_ms?: number }): void {
  dispatchAnalyticsEvent(tarvikCore.CTP_LOGIN_SUCCEEDED, { ...properties, source: ctpLogin?.source });
}

export function trackOrderSubmitSuccess(count: number): void {
  dispatchAnalyticsEvent(tarvikCore.ORDER_SUBMIT_SUCCEEDED, { count });
}
