import { expect, it } from 'vitest';
import { parseVolTsAllData } from './all-products';

it('reads the volatilities of all products', () => {
  const exps = { 202409: { atmvol_tday: '20', rho_tday: 'nan' }, 202410: null };
  const all = parseVolTsAllData({ m: { exps, exp: ' 202409 ', ctn: '0.01' }, x: { exps: {} }, y: null });
  expect(Object.keys(all)).toEqual(['m']);
  expect(all.m).toMatchObject({
    exp: '202409',
    ctn: 0.01,
    exps: { 202409: { atmvol_tday: 20, rho_tday: null } },
  });
});
