/** The routes outside the signed-in frame. Every page inside it names its path in its own record. */
export const SIGN_IN_PATHS = { login: '/login', loginTransition: '/login-transition' } as const;

/** Whether `pathname` is `path` or lies below it. */
export function isPathWithin(pathname: string, path: string): boolean {
  return pathname === path || pathname.startsWith(`${path}/`);
}

/** The path of this window's route, for code outside the component tree. */
export function currentPathname(): string {
  return globalThis.location?.hash.slice(1).split('?')[0] ?? '';
}

export const isLoginRoute = (): boolean => isPathWithin(currentPathname(), SIGN_IN_PATHS.login);
