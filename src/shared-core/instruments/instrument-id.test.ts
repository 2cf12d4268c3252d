import { expect, it } from 'vitest';
import {
  getProductFromInstrument,
  type InstrumentId,
  parseInstrumentId,
  parseOptionInstrumentParts,
} from './instrument-id';

const future = (product: string, month: string): InstrumentId => ({ kind: 'future', product, month });
const option = (product: string, month: string, right: 'C' | 'P', strike: string): InstrumentId => {
  return { kind: 'option', product, month, right, strike };
};
const combination = (leg1: string, leg2: string): InstrumentId => {
  return { kind: 'combination', product: '', month: '', leg1, leg2 };
};
const fund = (product: string): InstrumentId => ({ kind: 'fund', product, month: '' });

it.each<[string, InstrumentId]>([
  ['rb2610', future('rb', '2610')],
  ['IF2609', future('IF', '2609')],
  ['SR609', future('SR', '609')],
  ['L2610F', future('L', '2610')],
  ['m2609-C-3000', option('m', '2609', 'C', '3000')],
  ['m2609-MS-p-3000', option('m', '2609', 'P', '3000')],
  ['IO2609-P-4000', option('IO', '2609', 'P', '4000')],
  ['cu2609C70000', option('cu', '2609', 'C', '70000')],
  ['SR609P5600', option('SR', '609', 'P', '5600')],
  ['SR609MSP5600', option('SR', '609', 'P', '5600')],
  ['cy609c20500.5', option('cy', '609', 'C', '20500.5')],
  ['5100502609P3.05', option('510050', '2609', 'P', '3.05')],
  ['SPD CY611&CY612', combination('CY611', 'CY612')],
  ['SPC a2509&m2509', combination('a2509', 'm2509')],
  ['510050', fund('510050')],
  ['SP m2609-C-3000&m2609-P-3000', combination('m2609-C-3000', 'm2609-P-3000')],
])('reads %j', (id, expected) => {
  expect(parseInstrumentId(id)).toEqual(expected);
});

it.each([
  ...['SPD CY611&CY612 ', 'spd CY611&CY612', 'SP a2509&m2509&y2509', 'CY611&CY612'],
  ...['', 'rb', 'rb26', 'rb26101', ' rb2610', '豆粕2609', '10004567'],
])('makes nothing of %j', (id) => {
  expect(parseInstrumentId(id)).toEqual({ kind: 'unknown', product: '', month: '' });
});

it('reads what a user or a widget hands over, blanks and nothing included', () => {
  expect(parseOptionInstrumentParts(' IO2609-p-4000 ')).toEqual({ right: 'P', strike: '4000' });
  expect([null, undefined, '', 'cu2609', 'SP a2509&m2509'].map(parseOptionInstrumentParts)).toEqual(
    Array(5).fill(null),
  );
  expect(['cu2609C70000', 'SPD CY611&CY612', '510050', ''].map(getProductFromInstrument)).toEqual([
    'cu',
    'SPD',
    '',
    '',
  ]);
});
