import { arch, platform, release, type, version } from 'node:os';
import type { SystemInfo } from '@/bridge';
import type { ShellApp } from '@/desktop-shell';

export function getSystemInfo(app: ShellApp): SystemInfo {
  return {
    platform: platform(),
    arch: arch(),
    osType: type(),
    osRelease: release(),
    osVersion: version(),
    appVersion: app.version,
    electronVersion: app.versions.shell,
    chromeVersion: app.versions.engine,
    nodeVersion: process.versions.node,
    v8Version: process.versions.v8,
  };
}
