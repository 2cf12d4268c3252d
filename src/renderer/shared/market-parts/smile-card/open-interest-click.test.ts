import { expect, it } from 'vitest';
import { parseOpenInterestClickParams } from './open-interest-click';

it.each([
  ['strike_poi_c@202506', 2500, { right: 'C', strike: '2500' }],
  ['strike_oi_p', 2.45, { right: 'P', strike: '2.45' }],
  ['strike_oid_x', 2500, null],
  ['strike_oidc', 2500, null],
  ['今日波动率', 2500, null],
  ['strike_oid_c', Number.NaN, null],
])('finds the option behind a click on %s at %s', (seriesName, strike, expected) => {
  const option = parseOpenInterestClickParams(
    { seriesName, value: [strike, 7] },
    { product: 'AU', expiry: '202506' },
  );
  expect(option).toEqual(expected && { product: 'AU', exp: '202506', ...expected });
});
