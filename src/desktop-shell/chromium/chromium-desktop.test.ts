import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { ChannelRegistry } from '../channel-registry';
import { createChromiumDesktop } from './chromium-desktop';

it.skipIf(process.platform === 'win32')('gives up a browser that refuses to be controlled', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'refusal-'));
  const browser = join(folder, 'browser');
  const starts = join(folder, 'starts');
  writeFileSync(browser, `#!/bin/sh\necho started >> '${starts}'\nexec sleep 30\n`, { mode: 0o755 });
  vi.stubEnv('QUORVANE_TARVIK_BROWSER', browser);
  vi.stubEnv('DISPLAY', ':0');
  const desktop = createChromiumDesktop({
    shell: {
      appName: 'Sample',
      appVersion: '1.0.0',
      appId: 'sample',
      packaged: true,
      rendererDir: folder,
      resourcesDir: folder,
      bridgeScript: '',
      serviceOrigins: [],
      firstWindow: { contentSize: { width: 740, height: 460 }, backgroundColor: '#000' },
    },
    profileDir: join(folder, 'profile'),
    channels: new ChannelRegistry(),
    log: () => {},
    onLastWindowClosed: () => {},
    onBrowserGone: () => {},
  });
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const refusal = expect(desktop.start()).rejects.toThrow(`浏览器没有响应：${browser}`);
  await vi.waitFor(() => readFileSync(starts));
  vi.advanceTimersByTime(60_000);
  await refusal;
  vi.useRealTimers();
  await desktop.close();
  // Without a display it would refuse as well.
  expect(readFileSync(starts, 'utf8')).toBe('started\n');
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true });
});
