/*
 * Keeps the state of a try-it form, sends its request and holds the answer. Parameter values are
 * defaults worked out for one moment, overlaid with what the reader typed, and both the URL and
 * the curl command are derived from them. Sending renews that moment, checks the form, fetches,
 * and publishes the answer, at times first in part. The running request's abort controller sits in
 * a ref so that unmounting can cancel it, after which no failure is shown or reported.
 */
import { useEffect, useRef, useState } from 'react';
import { ANALYTICS_EVENTS } from '@/analytics/analytics-events';
import { dispatchAnalyticsEvent } from '@/analytics/product-events';
import { publicApiRequestPath } from '../../access/origin';
import { maybeTrackPublicApiActivated } from '../../access/portal-events';
import { readRememberedKey, rememberKey } from '../../access/remembered-key';
import type { PublishedEndpoint } from '../model/published-endpoints';
import { readAnswerText } from './answer-text';
import {
  buildCurl,
  buildRequestUrl,
  initialBodyText,
  initialParamValues,
  isPathIncomplete,
  takesBody,
} from './request-parameters';

const { TRYIT_REQUEST_SUCCEEDED, TRYIT_REQUEST_FAILED } = ANALYTICS_EVENTS.publicApi;

export interface TriedAnswer {
  /** None when there was no answer. */
  readonly status?: number;
  /**
   * Empty whenever `error` is set.
   */
  readonly body: string;
  readonly error?: string;
  /** Where the request went, if it was sent. The form may ask for something else by now. */
  readonly url?: string;
  /** The rest of the body is still being made ready. */
  readonly isBeginning?: boolean;
}

/**
 * Only the verdict is used. The parsed value is thrown away, so the text goes out with its numbers
 * as typed.
 */
const isJson = (text: string): boolean => {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
};

const isSuccess = (status: number) => status >= 200 && status < 300;

/** One request to an endpoint, as the reader puts it together. Its component lives as long as the endpoint shows. */
export function useTryIt(endpoint: PublishedEndpoint, origin: string) {
  // The moment for which the defaults are worked out. Held in state so that the shown URL doesn't
  // shift with every render.
  const [now, setNow] = useState(Date.now);
  // Holds only the fields that were touched; the others keep following the defaults.
  const [typed, setTyped] = useState<Readonly<Record<string, string>>>({});
  const [bodyText, setBodyText] = useState(() => initialBodyText(endpoint));
  const [key, setKey] = useState(readRememberedKey);
  const [isSending, setIsSending] = useState(false);
  const [answer, setAnswer] = useState<TriedAnswer>();
  const request = useRef<AbortController>(undefined);
  useEffect(() => () => request.current?.abort(), []);

  const { method } = endpoint;
  // The typed values are spread last and win, blanks included: a default "CU" with " " typed over
  // it gives " ", which findMistake then refuses.
  const valuesAt = (time: number) => ({ ...initialParamValues(endpoint, time), ...typed });
  const urlAt = (time: number) => buildRequestUrl(endpoint, origin, valuesAt(time));

  /** A span of time that nobody has touched ends when the request is made, not when the page was opened. */
  const renewTimes = (): number => {
    // Handed back as well as stored, because `now` changes only with the next render. Callers that
    // need the new moment at once must use the returned value.
    const time = Date.now();
    setNow(time);
    return time;
  };

  const changeKey = (next: string) => {
    setKey(next);
    // The field keeps the text exactly as typed, while the remembered key loses its outer blanks,
    // as does the one in the request header.
    rememberKey(next.trim());
  };

  // Names the first mistake only, in the order path, key, body. A body of nothing but blanks
  // passes and is sent as no body.
  const findMistake = (time: number): string | undefined => {
    if (isPathIncomplete(endpoint, valuesAt(time))) return '请填写所有必填路径参数后再发送。';
    if (!key.trim()) return '请填写 API Key（Bearer）。';
    const hasBody = takesBody(endpoint) && bodyText.trim();
    return hasBody && !isJson(bodyText) ? '请求体不是合法 JSON。' : undefined;
  };

  const send = async () => {
    const time = renewTimes();
    // The check below gets the same time, so it judges the very values that went into this URL.
    const url = urlAt(time);
    // Neither the query nor the key nor the body is anybody's business but the service's.
    const report = { method, path: publicApiRequestPath(url) };
    const mistake = findMistake(time);
    if (mistake) {
      setAnswer({ body: '', error: mistake });
      dispatchAnalyticsEvent(TRYIT_REQUEST_FAILED, { ...report, error_kind: 'validation' });
      return;
    }

    const current = new AbortController();
    // The unmount effect aborts whatever controller this ref holds.
    request.current = current;
    setIsSending(true);
    setAnswer(undefined);
    // ' {"size":1} ' is sent as '{"size":1}'. Blank text gives '', which sets no Content-Type and
    // becomes null in the fetch.
    const body = takesBody(endpoint) ? bodyText.trim() : '';
    const headers: Record<string, string> = {
      Authorization: `Bearer ${key.trim()}`,
      Accept: 'application/json',
    };
    if (body) headers['Content-Type'] = 'application/json';
    try {
      // fetch resolves for any HTTP status, so a 404 carries on below and is reported as "http".
      // Only a request or a reading that fails ends in the catch.
      const response = await fetch(url, {
        method,
        headers,
        body: body || null,
        credentials: 'omit',
        signal: current.signal,
      });
      const { status } = response;
      // The callback may show an early part of the body, marked as a beginning. The setAnswer
      // after it replaces that part and drops the mark.
      const text = await readAnswerText(response, current.signal, (body) =>
        setAnswer({ url, status, body, isBeginning: true }),
      );
      setAnswer({ url, status, body: text || '（空响应体）' });
      if (isSuccess(status)) {
        dispatchAnalyticsEvent(TRYIT_REQUEST_SUCCEEDED, { ...report, status });
        maybeTrackPublicApiActivated('tryit_request');
      } else dispatchAnalyticsEvent(TRYIT_REQUEST_FAILED, { ...report, status, error_kind: 'http' });
    } catch (failure) {
      // An aborted request belongs to a form that is gone, so it leaves neither an answer nor an
      // event.
      if (current.signal.aborted) return;
      const reason = (failure instanceof Error && failure.message) || '请求失败';
      setAnswer({
        url,
        body: '',
        error: `${reason}。若为跨域限制，可复制下方 curl 在终端调试，或确认 Public API 已开放 CORS。`,
      });
      dispatchAnalyticsEvent(TRYIT_REQUEST_FAILED, { ...report, error_kind: 'network' });
    } finally {
      if (!current.signal.aborted) setIsSending(false);
    }
  };

  return {
    values: valuesAt(now),
    // Builds on the former state, so several fields set in one batch don't overwrite each other.
    setValue: (name: string, value: string) => setTyped((former) => ({ ...former, [name]: value })),
    bodyText,
    setBodyText,
    key,
    changeKey,
    url: urlAt(now),
    curl: buildCurl(urlAt(now), method, key, bodyText),
    /** The command as of this moment. */
    renewCurl: () => buildCurl(urlAt(renewTimes()), method, key, bodyText),
    isSending,
    answer,
    send,
  };
}
