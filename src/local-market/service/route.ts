import type { z } from 'zod';
import type { Session, User } from './account/account-book';

/** What a handler is given of one request. */
export interface Call<Body = unknown> {
  params: Record<string, string>;
  query: URLSearchParams;
  body: Body;
  form: FormData | undefined;
  /** The caller's bearer token, unchecked. */
  token: string | undefined;
  /** The caller's device, from `X-Client-Id`. */
  clientId: string;
  /** Where the service is reached, for addresses in answers. */
  origin: string;
}

export interface SignedInCall<Body = unknown> extends Call<Body> {
  user: User;
  session: Session;
}

export interface Route {
  method: 'GET' | 'POST' | 'PUT' | 'DELETE';
  /** Below "/api/", with ":name" for a variable segment. */
  path: string;
  access: 'open' | 'user';
  /** Sent by callers that hold no client ticket. */
  unsigned?: boolean;
  body?: z.ZodType;
  handle(call: SignedInCall): unknown;
}

interface RouteOptions<Schema extends z.ZodType> {
  unsigned?: boolean;
  body?: Schema;
}

type Handler<C> = (call: C) => unknown;

/** A route that answers everybody. */
export function open<Schema extends z.ZodType>(
  method: Route['method'],
  path: string,
  handle: Handler<Call<z.output<Schema>>>,
  options: RouteOptions<Schema> = {},
): Route {
  return { ...options, method, path, access: 'open', handle: handle as Handler<Call> };
}

/** A route that answers a signed-in user about the user's own records. */
export function personal<Schema extends z.ZodType>(
  method: Route['method'],
  path: string,
  handle: Handler<SignedInCall<z.output<Schema>>>,
  options: RouteOptions<Schema> = {},
): Route {
  return { ...options, method, path, access: 'user', handle: handle as Handler<SignedInCall> };
}

export interface RouteMatch<R> {
  route: R;
  /** The variable segments of the path, decoded. */
  params: Record<string, string>;
}

/** Finds the route of a request; fixed segments win over variable ones. */
export function createRouter<R extends Pick<Route, 'method' | 'path'>>(
  routes: readonly R[],
): (method: string, path: string) => RouteMatch<R> | undefined {
  const compiled = routes
    .map((route) => ({ route, segments: route.path.split('/') }))
    .sort((a, b) => variableCount(a.segments) - variableCount(b.segments));
  return (method, path) => {
    const segments = path.split('/');
    for (const { route, segments: pattern } of compiled) {
      if (route.method !== method || pattern.length !== segments.length) continue;
      const params = matchSegments(pattern, segments);
      if (params) return { route, params };
    }
    return undefined;
  };
}

const variableCount = (segments: string[]) => segments.filter((segment) => segment.startsWith(':')).length;

function matchSegments(pattern: string[], segments: string[]): Record<string, string> | undefined {
  const params: Record<string, string> = {};
  for (const [index, expected] of pattern.entries()) {
    const given = segments[index] ?? '';
    if (expected.startsWith(':')) params[expected.slice(1)] = decode(given);
    else if (expected !== given) return undefined;
  }
  return params;
}

function decode(segment: string): string {
  try {
    return decodeURIComponent(segment);
  } catch {
    return segment;
  }
}
