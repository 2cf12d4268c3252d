import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { DEFAULT_ACCOUNT } from '@/ctp-trading/records/account';
import type { ReversePositionPlan } from '@/ctp-trading/requests/reverse-position';
import { createReversePositionTask } from '../../trading/reversal/create-task';
import { createCtpMainStorage } from '../credentials/trading-storage';
import { readUserDataDir } from '../environment';
import { removeLeftoverFiles, replaceFile } from './files';
import { migrateLegacyUserData } from './legacy-migration';
import { createLossReport } from './loss-report';
import { openSettingsStore } from './settings-store';

let folder: string;
let userData: string;
let legacy: string;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'tarvik-storage-'));
  userData = join(folder, 'user');
  legacy = join(folder, 'legacy');
});
afterEach(() => rmSync(folder, { recursive: true }));

/** Every loss that the user is told of, with where the damaged file is now. */
const told: string[] = [];
const losses = createLossReport({
  showMessageBox: async ({ message, detail }) => {
    told.push(`${message}\n${detail}`);
    return 0;
  },
});
losses.start();
beforeEach(() => void told.splice(0));

const openSettings = () => openSettingsStore(userData, losses.report);

function write(path: string, content: unknown): void {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, typeof content === 'string' ? content : JSON.stringify(content));
}

it('gives a chosen folder a path that holds in every other folder', () => {
  expect(readUserDataDir({ QUORVANE_TARVIK_USER_DATA: ' second ' }, false)).toBe(
    join(process.cwd(), 'second'),
  );
});

describe('replacing a file', () => {
  it('leaves the old content when it fails, and nothing else', () => {
    const path = join(userData, 'settings.json');
    replaceFile(path, 'old');
    // A folder in the target's place makes the last step fail.
    const blocked = join(userData, 'blocked');
    mkdirSync(join(blocked, 'inside'), { recursive: true });
    expect(() => replaceFile(blocked, 'new')).toThrow();
    expect(readFileSync(path, 'utf8')).toBe('old');
    expect(removeLeftoverFiles(userData)).toEqual([]);
  });

  it('clears away what an interrupted run left', () => {
    const leftover = join(userData, 'a.json.4711.0b9f4c52-1111-4222-8333-444455556666.tmp');
    write(leftover, 'half');
    write(join(userData, 'notes.tmp'), 'kept');
    expect(removeLeftoverFiles(userData)).toHaveLength(1);
    expect(existsSync(leftover)).toBe(false);
    expect(existsSync(join(userData, 'notes.tmp'))).toBe(true);
  });
});

describe('settings', () => {
  const config = { SHFE: { rb: { order_count: { op: '>=', threshold: 400 } } } } as const;

  it('keeps one account’s thresholds apart from another’s', () => {
    openSettings().writeCtpThresholdConfig('a', config);
    openSettings().writeCtpThresholdConfig('b', {});
    const reopened = openSettings();
    expect(reopened.readCtpThresholdConfig('a')).toEqual(config);
    expect(reopened.readCtpThresholdConfig('b')).toEqual({});
    expect(reopened.readCtpThresholdConfig('constructor')).toEqual({});
  });

  it.each(['{"version": 1, "devi', '{"version": 2, "deviceId": "x"}'])(
    'starts with the defaults, keeps the file and says so when it holds %s',
    (content) => {
      const path = join(userData, 'app-settings.json');
      write(path, content);
      // What was kept of an earlier accident stays, too.
      mkdirSync(`${path}.damaged`);
      const settings = openSettings();
      expect(settings.readDeviceId()).toBeUndefined();
      settings.writeDeviceId('new');
      expect(openSettings().readDeviceId()).toBe('new');
      expect(readFileSync(`${path}.damaged-2`, 'utf8')).toBe(content);
      expect(told).toEqual([expect.stringMatching(/委托次数阈值.*damaged-2$/s)]);
    },
  );

  it('loses the damaged thresholds of an account, and nothing else', () => {
    const ctpThresholds = { a: config, b: { SHFE: { rb: { order_count: { op: '>=' } } } }, c: null };
    write(join(userData, 'app-settings.json'), { version: 1, deviceId: 'device-1', ctpThresholds });
    expect(openSettings().readCtpThresholdConfig('b')).toEqual({});
    const reopened = openSettings();
    expect(reopened.readCtpThresholdConfig('a')).toEqual(config);
    expect(reopened.readDeviceId()).toBe('device-1');
    expect(told).toEqual([expect.stringContaining('交易账户：b、c')]);
  });
});

const open = () =>
  createCtpMainStorage({
    userDataDir: userData,
    settings: openSettings(),
    rememberAccount: () => {},
    reportLoss: losses.report,
  });

it('keeps the open bank transfer of each account over a restart', () => {
  const transfer = { direction: 'deposit', amount: 5, sentAt: 1, tradingDay: '20261210' } as const;
  const storage = open();
  for (const account of ['a', 'b']) storage.saveUnsettledTransfer(account, transfer);
  storage.saveUnsettledTransfer('a', undefined);
  expect(['a', 'b'].map(open().readUnsettledTransfer)).toEqual([undefined, transfer]);
});

describe('the journal of reversals', () => {
  const journal = () => join(userData, 'ctp-reverse-position-tasks.json');
  const plan = {
    instrumentId: 'rb2605',
    exchangeId: 'SHFE',
    hedgeFlag: '1',
    volume: 2,
    sourceDirection: 'LONG',
    reverseDirection: 'SHORT',
    initialLongPosition: 2,
    initialShortPosition: 0,
    expectedPostCloseLongPosition: 0,
    expectedPostCloseShortPosition: 0,
    closeLegs: [{ direction: 'SHORT', offset: 'CLOSE', volume: 2 }],
    openLegs: [{ direction: 'SHORT', offset: 'OPEN', volume: 2 }],
  } as unknown as ReversePositionPlan;
  const state = { account: { ...DEFAULT_ACCOUNT, accountId: 'a' }, tradingDay: '20260318' };
  const task = createReversePositionTask(state, plan, 'market', 3500);

  it.each([
    ['nothing usable', '[null]', []],
    ['half a text', '[{"taskId": "t', []],
    ['another kind of record', '{}', []],
    ['one sound task of two', JSON.stringify([task, { ...task, closeLegs: [null] }]), [task]],
  ])('with %s keeps what is sound and asks to look after the rest', (_, content, sound) => {
    write(journal(), content);
    expect(open().readReversePositionTasks()).toEqual(sound);
    expect(open().readReversePositionTasks()).toEqual(sound);
    expect(readFileSync(`${journal()}.damaged`, 'utf8')).toBe(content);
    expect(told).toEqual([expect.stringContaining('请核对持仓和委托')]);
  });
});

describe('data of an older version', () => {
  const migrate = () => migrateLegacyUserData(legacy, userData, openSettings(), losses.report);

  it('is taken over once; newer data wins', () => {
    write(join(legacy, 'auth-session.json'), 'old session');
    write(join(legacy, 'ctp-login-credentials.json'), 'old credentials');
    write(join(legacy, 'ctp', 'instrument-cache', 'rb.json'), 'rb');
    write(join(legacy, 'device-id.json'), { deviceId: 'device-1' });
    write(join(legacy, 'user-settings.json'), { version: 2, window: { maximized: true } });
    write(join(userData, 'ctp-login-credentials.json'), 'new credentials');
    migrate();
    const read = (name: string) => readFileSync(join(userData, name), 'utf8');
    expect(read('auth-session.json')).toBe('old session');
    expect(read('ctp-login-credentials.json')).toBe('new credentials');
    expect(read('tarvik-cache/instrument-cache/rb.json')).toBe('rb');
    expect(openSettings().readDeviceId()).toBe('device-1');
    expect(openSettings().readWindowSettings()).toBeUndefined();

    write(join(legacy, 'ctp-reverse-position-tasks.json'), '[]');
    migrate();
    expect(existsSync(join(userData, 'ctp-reverse-position-tasks.json'))).toBe(false);
  });

  it('is taken over without a file that is damaged, which stays', () => {
    write(join(legacy, 'ctp-product-threshold-config.json'), '{');
    write(join(legacy, 'device-id.json'), { deviceId: 'device-1' });
    migrate();
    expect(openSettings().readDeviceId()).toBe('device-1');
    expect(readFileSync(join(legacy, 'ctp-product-threshold-config.json.damaged'), 'utf8')).toBe('{');
    expect(told).toEqual([expect.stringContaining('委托次数阈值')]);
  });
});
