import { expect, it } from 'vitest';
import { buildContentShareUrl, formatShareDisplayUrl, normalizeSharePath } from './share-url';

const SITE = 'https://www.quorvane.example';

it.each([
  ['/volatility/analysis/au', undefined, `${SITE}/volatility/analysis/au`],
  ['/trade?tradeId=x&shareInvite=old', 'mine', `${SITE}/trade?tradeId=x&shareInvite=mine`],
  ['http://localhost:9/a?shareInvite=old&b=1#c', undefined, `${SITE}/a?b=1#c`],
  ['//elsewhere.example/a', 't', `${SITE}/a?shareInvite=t`],
])('puts %s on the public site, in the name of %s', (source, token, expected) => {
  expect(buildContentShareUrl(source, SITE, token)).toBe(expected);
});

it.each([
  ['/trade?tradeId=x', '/trade'],
  ['/trade/x', '/trade/[code]'],
  ['/strategy/builder/x/legs', '/strategy/builder/[code]/legs'],
  [`${SITE}/volatility/analysis/au?a=1`, '/volatility/analysis/[code]'],
  ['http://?x', 'http://'],
  ['', '/'],
])('counts %s as %s', (input, expected) => {
  expect(normalizeSharePath(input)).toBe(expected);
});

it.each([
  [`${SITE}/`, 'www.quorvane.example'],
  [`${SITE}/?a=1`, 'www.quorvane.example/?a=1'],
  ['/a#b', 'www.quorvane.example/a'],
  ['https://a b', 'a b'],
])('writes %s as %s', (url, expected) => {
  expect(formatShareDisplayUrl(url, SITE)).toBe(expected);
});
