/*
 * Works as the usage client's last step before sending: it drops exceptions that match a noise
 * pattern and takes sensitive parameters out of the addresses in all other events. Exceptions are
 * first reduced to plain messages, which the patterns are then tested against.
 */
import { stripSensitiveUrlParams } from './url-params';

/**
 * Goes through `new RegExp` as a string, hence the doubled backslash. It covers names with
 * folders, such as `pages/a-1.b`.
 */
const CHUNK_NAME = '[\\w./-]+';

/** Noise that says nothing about the application. */
export const IGNORED_EXCEPTION_PATTERNS: readonly RegExp[] = [
  /ResizeObserver loop/i,
  /^Non-Error promise rejection/i,
  /chrome-extension/i,
  /^Script error\.?$/i,
  /Permission denied to access property ['"]?unlock['"]?/i,
  /Failed to load chunk/i,
  new RegExp(`Loading chunk ${CHUNK_NAME} failed`, 'i'),
  new RegExp(`Loading CSS chunk ${CHUNK_NAME} failed`, 'i'),
  /^ChunkLoadError$/i,
];

type Properties = Record<string, unknown>;

interface OutgoingEvent {
  event: string;
  properties: Properties;
  $set?: Properties;
  $set_once?: Properties;
}

const text = (value: unknown): string => (typeof value === 'string' ? value : '');

function exceptionMessages({
  $exception_list,
  $exception_type,
  $exception_message,
}: Record<string, unknown>) {
  // Without a list, type and message are tested separately, so the type `ChunkLoadError` matches
  // whatever its message says. In a list they form one text.
  if (!Array.isArray($exception_list)) return [text($exception_type), text($exception_message)];
  return $exception_list.map((item) => `${text(item?.type)} ${text(item?.value)}`.trim());
}

/** Gives null for an event that is not worth sending. */
export function filterOutgoingEvent<E extends OutgoingEvent>(event: E | null): E | null {
  if (!event) return null;
  const { properties } = event;
  if (event.event === '$exception') {
    const messages = exceptionMessages(properties);
    // One matching message is enough to drop the whole event, even if its list holds others.
    if (messages.some((message) => IGNORED_EXCEPTION_PATTERNS.some((pattern) => pattern.test(message)))) {
      return null;
    }
  }
  // Builds a new event and leaves the given one unchanged. Strings that do not parse as an address
  // pass through as they are.
  return {
    ...event,
    properties: cleanAddresses(properties),
    ...(event.$set && { $set: cleanAddresses(event.$set) }),
    ...(event.$set_once && { $set_once: cleanAddresses(event.$set_once) }),
  };
}

/** The client adds the page's address under several names. */
const cleanAddresses = (properties: Properties): Properties =>
  Object.fromEntries(
    Object.entries(properties).map(([name, value]) => [
      name,
      typeof value === 'string' ? stripSensitiveUrlParams(value) : value,
    ]),
  );
