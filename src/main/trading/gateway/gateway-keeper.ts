import type { SitesCatalogStatus } from '@/bridge';
import { showErrorDialog } from '../../host/log/error-dialog';
import { writeMainLog } from '../../host/log/main-log';
import { observeMainError } from '../../host/log/observe-error';
import type { TradingHostOptions } from '../../host/trading-host';
import { isGatewayShipped, resolveCtpGatewayDir } from './gateway-folder';
import { type CtpGatewayRuntime, type GatewayExit, startCtpGateway, stopCtpGateway } from './gateway-process';
import { resolveSitesCatalogPath, SitesCatalogUnavailableError } from './sites-catalog';

const GATEWAY_HOST = '127.0.0.1';
const disableCtpCliFlag = '--disable-ctp';

type KeeperOptions = Pick<
  TradingHostOptions,
  'shell' | 'paths' | 'webOrigin' | 'hasShutdownStarted' | 'restartApp'
>;

/** Starts the gateway, tells the user when that fails, and ends it with the app. */
export class GatewayKeeper {
  readonly #options: KeeperOptions;
  readonly #ending = new AbortController();
  #starting: Promise<CtpGatewayRuntime | undefined> = Promise.resolve(undefined);
  #running: CtpGatewayRuntime | undefined;
  #catalogStatus: SitesCatalogStatus = 'idle';
  /** From then on the login dialog says it, which tries again each time that it is opened. */
  #hasToldMissingSites = false;
  /** Told when the gateway has ended by itself. */
  readonly #onEnded: () => void;
  #hasEnded = false;

  constructor(options: KeeperOptions, onEnded: () => void) {
    this.#options = options;
    this.#onEnded = onEnded;
  }

  /** Where the gateway listens, and what it knows its client by: nothing once another program may have its port. */
  get endpoint() {
    if (!this.#running || this.#hasEnded) return undefined;
    const { port, token } = this.#running;
    return { host: GATEWAY_HOST, port, token };
  }

  get logPath(): string | undefined {
    return this.#running?.logPath;
  }

  get sitesCatalogStatus(): SitesCatalogStatus {
    return this.#catalogStatus;
  }

  isDisabled(): boolean {
    return process.argv.includes(disableCtpCliFlag) || !this.#isShipped();
  }

  /** Yields nothing when there is no gateway to trade with. */
  start(): Promise<CtpGatewayRuntime | undefined> {
    if (this.isDisabled()) {
      const reason = this.#isShipped() ? `by ${disableCtpCliFlag}` : 'because the app came without a gateway';
      writeMainLog('warn', `CTP gateway startup disabled ${reason}`);
      return this.#starting;
    }
    this.#catalogStatus = 'idle';
    this.#starting = this.#launch().catch((error: unknown) => {
      if (!this.#ending.signal.aborted) this.#reportFailedStart(error);
      return undefined;
    });
    return this.#starting;
  }

  /** Also in the middle of a start. */
  async stop(): Promise<void> {
    this.#ending.abort();
    await stopCtpGateway(await this.#starting);
    this.#running = undefined;
  }

  async #launch(): Promise<CtpGatewayRuntime> {
    const { shell, paths, webOrigin } = this.#options;
    const { isPackaged } = shell.app;
    const resourcesDir = shell.paths.resources;
    const { signal } = this.#ending;
    const runtime = await startCtpGateway({
      gatewayDir: resolveCtpGatewayDir(resourcesDir, isPackaged),
      paths,
      resolveSitesCatalogPath: () =>
        resolveSitesCatalogPath({ dataRoot: paths.ctpDataRoot, resourcesDir, isPackaged, webOrigin, signal }),
      signal,
    });
    this.#running = runtime;
    this.#catalogStatus = 'ready';
    void runtime.exited.then((exit) => this.#handleExit(exit));
    return runtime;
  }

  #reportFailedStart(error: unknown): void {
    this.#catalogStatus = 'failed';
    const source = 'main.startCtpGateway';
    if (error instanceof SitesCatalogUnavailableError) {
      observeMainError({ error, category: 'ctp_sites_catalog_unavailable', severity: 'error', source });
      if (this.#hasToldMissingSites) return;
      this.#hasToldMissingSites = true;
      void showErrorDialog(
        '站点获取失败',
        '无法从服务器获取站点目录，客户端已打开。网络恢复后，打开交易登录即可重新获取。',
        error,
        { skipLog: true },
      );
      return;
    }
    observeMainError({ error, category: 'ctp_gateway_start_failed', severity: 'fatal', source });
    const message = error instanceof Error ? error.message : String(error);
    void showErrorDialog('CTP 服务启动失败', `本地交易网关没有启动，应用将退出。\n${message}`, error, {
      quitAfterDismiss: true,
      skipLog: true,
    });
  }

  async #handleExit({ code, signal }: GatewayExit): Promise<void> {
    this.#hasEnded = true;
    if (this.#ending.signal.aborted) return;
    this.#onEnded();
    // The system ends all programs at once when its user logs out, and this one needs longer to log out of trading.
    if (this.#options.hasShutdownStarted()) return;
    writeMainLog('error', 'CTP gateway exited unexpectedly', { code, signal });
    observeMainError({
      error: new Error(`CTP gateway exited unexpectedly (code=${code}, signal=${signal})`),
      category: 'ctp_gateway_exited',
      severity: 'fatal',
      source: 'main.ctpGateway.exit',
      safeContext: { code, signal },
    });
    await showErrorDialog(
      '本地交易网关已退出',
      '本地交易网关（morix）异常退出，交易功能已不可用。点击确定后应用将自动重启。',
      undefined,
      { skipLog: true },
    );
    this.#options.restartApp();
  }

  #isShipped(): boolean {
    const { shell } = this.#options;
    return isGatewayShipped(shell.paths.resources, shell.app.isPackaged);
  }
}
