import { existsSync } from 'node:fs';
import { dirname, join } from 'node:path';

const GATEWAY_FOLDER = 'zent-td-local';

function getCtpPlatformDir(): string {
  if (process.platform === 'win32') return 'windows';
  return process.platform === 'darwin' ? 'mac' : 'linux';
}

function getCtpExecutableName(): string {
  return process.platform === 'win32' ? 'morix.exe' : 'morix';
}

export function gatewayExecutable(gatewayDir: string): string {
  return join(gatewayDir, getCtpPlatformDir(), getCtpExecutableName());
}

/** The gateway comes with the app's resources; a development run may also have it among the public files. */
function gatewayFolders(resourcesDir: string, isPackaged: boolean): string[] {
  const shipped = join(resourcesDir, GATEWAY_FOLDER);
  if (isPackaged) return [shipped];
  const appDir = dirname(resourcesDir);
  const dirs = new Set([appDir, dirname(appDir), process.cwd()]);
  return [shipped, ...[...dirs].map((dir) => join(dir, 'public', GATEWAY_FOLDER))];
}

/** A build without a gateway has no folder for it. A folder without the program in it is a fault. */
export function isGatewayShipped(resourcesDir: string, isPackaged: boolean): boolean {
  return gatewayFolders(resourcesDir, isPackaged).some(existsSync);
}

export function resolveCtpGatewayDir(resourcesDir: string, isPackaged: boolean): string {
  const folders = gatewayFolders(resourcesDir, isPackaged);
  const found = folders.find((dir) => existsSync(gatewayExecutable(dir)));
  if (found) return found;
  if (isPackaged) return folders[0]!;
  throw new Error(
    `本地交易网关（morix）缺失。请先运行获取网关的项目步骤，再重新启动。已尝试：${folders.join('、')}`,
  );
}
