import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import mqtt, { type MqttClient } from 'mqtt';
import { ApiError } from '@/http/client/api-error';
import { servicePath } from '@/http/client/service-path';
import type { LayoutsApi } from '@/http/workspace/layouts-api';
import {
  type LayoutRecord,
  type LayoutsChangedNotice,
  layoutsChangedTopic,
  WORKSPACE_PATHS,
} from '@/http/workspace/workspace-contract';
import type { ServiceFault } from '@/local-market/service/faults/service-faults';
import { type LocalService, startLocalService } from '@/local-market/service/local-service';
import { ServiceClient } from '@/local-market/service/testing/service-client';

/** A device whose notices no terminal hears. */
const OBSERVER = 'observer';

/** The running service as several terminals of one user see it. */
export class DeskService {
  /** Requests of terminals that have begun. */
  requests = 0;
  readonly #folder: string;
  readonly #service: LocalService;
  readonly #client: ServiceClient;
  readonly #token: string;
  readonly #broker: MqttClient;
  readonly #underWay = new Set<Promise<unknown>>();
  readonly #listeners = new Set<(notice: LayoutsChangedNotice) => void>();
  #observed = () => {};

  static async start(): Promise<DeskService> {
    const folder = mkdtempSync(join(tmpdir(), 'desk-service-'));
    const service = await startLocalService({ dataFolder: folder, deliverSms() {} });
    const client = new ServiceClient(service);
    const { clientToken, user } = (await client.signIn(OBSERVER)).result;
    const broker = await mqtt.connectAsync(service.brokerUrl, { protocolVersion: 4 });
    await broker.subscribeAsync(layoutsChangedTopic(user.id));
    return new DeskService(folder, service, client, clientToken, broker);
  }

  private constructor(
    folder: string,
    service: LocalService,
    client: ServiceClient,
    token: string,
    broker: MqttClient,
  ) {
    this.#folder = folder;
    this.#service = service;
    this.#client = client;
    this.#token = token;
    this.#broker = broker;
    broker.on('message', (_topic, payload) => {
      const notice = JSON.parse(payload.toString()) as LayoutsChangedNotice;
      if (notice.sourceClientId === OBSERVER) this.#observed();
      else for (const listener of [...this.#listeners]) listener(notice);
    });
  }

  /** The requests of one installation. */
  apiOf(device: string): LayoutsApi {
    const send = <Result>(method: string, path: string, body?: unknown): Promise<Result> => {
      this.requests += 1;
      const request = this.#call<Result>(device, method, path, body);
      const ended = request.catch(() => {}).finally(() => this.#underWay.delete(ended));
      this.#underWay.add(ended);
      return request;
    };
    const pathOf = (id: string) => servicePath(WORKSPACE_PATHS.layout, { id });
    return {
      list: () => send('GET', WORKSPACE_PATHS.layouts),
      create: (body) => send('POST', WORKSPACE_PATHS.layouts, body),
      update: (id, body) => send('PUT', pathOf(id), body),
      remove: (id) => send('DELETE', pathOf(id)),
      sort: (orders) => send('PUT', WORKSPACE_PATHS.layoutsSort, { orders }),
    };
  }

  onNotice(listener: (notice: LayoutsChangedNotice) => void): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  /** Waits until every request is answered and every notice of it delivered. */
  async idle(): Promise<void> {
    while (this.#underWay.size > 0) await Promise.all(this.#underWay);
    const observed = new Promise<void>((resolve) => {
      this.#observed = resolve;
    });
    await this.#call(OBSERVER, 'PUT', WORKSPACE_PATHS.layoutsSort, { orders: [] });
    await observed;
    if (this.#underWay.size > 0) await this.idle();
  }

  layouts(): Promise<LayoutRecord[]> {
    return this.#call(OBSERVER, 'GET', WORKSPACE_PATHS.layouts);
  }

  /** Leaves the user without any tab. */
  async clear(): Promise<void> {
    for (const { id } of await this.layouts()) {
      await this.#call(OBSERVER, 'DELETE', servicePath(WORKSPACE_PATHS.layout, { id }));
    }
  }

  /** Plans what happens to the next requests. */
  misbehave(fault: Partial<ServiceFault>): void {
    this.#service.misbehave([fault]);
  }

  /** Refuses the next saves of a tab, or loses the answers. */
  failSaves(id: string, times: number, fault: { status: number } | { lost: true }): void {
    this.misbehave({ path: servicePath(WORKSPACE_PATHS.layout, { id }), method: 'PUT', times, ...fault });
  }

  async close(): Promise<void> {
    await this.#broker.endAsync(true);
    await this.#service.close();
    rmSync(this.#folder, { recursive: true });
  }

  async #call<Result>(device: string, method: string, path: string, body?: unknown): Promise<Result> {
    const reply = await this.#client
      .call(method, path, { body, device, token: this.#token })
      .catch((cause) => {
        throw new ApiError('网络请求失败', { cause });
      });
    if (reply.status >= 400) throw new ApiError(reply.message ?? '', { status: reply.status });
    return reply.result as Result;
  }
}
