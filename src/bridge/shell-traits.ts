/** What pages must know of the desktop they run on. */
export interface ShellTraits {
  /** Windows carry the system's title bar: pages draw no window buttons of their own. */
  readonly framedWindows: boolean;
}

export const SHELL_TRAITS_GLOBAL = 'quorvaneShellTraits';

export function getShellTraits(): ShellTraits {
  const installed = (globalThis as Record<string, unknown>)[SHELL_TRAITS_GLOBAL];
  return (installed as ShellTraits | undefined) ?? { framedWindows: true };
}
