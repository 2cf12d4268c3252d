import { expect, it } from 'vitest';
import { listFaults, readFault } from './read-fault';

it.each([
  ['drop-ack on=order.new times=2', { kind: 'drop-ack', on: 'order.new', times: 2 }],
  [
    'refuse on=order.new code=31',
    { kind: 'refuse', on: 'order.new', code: '31', times: 1, message: 'CTP:系统忙' },
  ],
  ['expire-session', { kind: 'expire-session' }],
  ['21:05', undefined],
])('reads "%s"', (text, fault) => expect(readFault(text.split(' '))).toEqual(fault));

it('says what is missing or unknown', () => {
  expect(() => readFault(['drop-ack'])).toThrow('drop-ack needs: on');
  expect(() => readFault(['drop-ack', 'for=order.new'])).toThrow('drop-ack has no "for"');
  expect(listFaults()).toContain('drop-ack          on=… [times=1]');
});
