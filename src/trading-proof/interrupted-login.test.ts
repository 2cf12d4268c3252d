import { afterEach, expect, it, vi } from 'vitest';
import { DEMO_TRADING_LOGIN } from '@/local-market/gateway/demo-login';
import { openBreakableLink } from './breakable-link';
import { MORNING, openBroker } from './broker';
import { complete, pass, takeOverTime } from './fake-time';
import { HOST, openTerminal } from './terminal';

afterEach(() => vi.useRealTimers());

const MOMENTS = [0, 10, 30, 50, 70, 90, 110];

it.each(
  MOMENTS.flatMap((ms) => [
    { ms, fault: 'the link breaks' },
    { ms, fault: 'the front restarts' },
  ]),
)(
  'a login can be repeated when $fault $ms ms into it',
  async ({ ms, fault }) => {
    takeOverTime(MORNING);
    const broker = await openBroker();
    const link = await openBreakableLink(broker.port);
    const terminal = openTerminal({ port: link.port, token: broker.token });
    const [window] = terminal.windows;
    await complete(window.invoke({ type: 'connect', host: HOST, port: link.port }));
    const { userId, password } = DEMO_TRADING_LOGIN;
    window.send({ type: 'login', userId, password, siteId: 'huacheng_sim' });
    await pass(ms);
    if (fault === 'the link breaks') link.cut();
    else broker.misbehave({ kind: 'restart-front' });
    await pass(3000);

    await terminal.login();
    await pass(3000);
    const { isLoggedIn, connectionOverlay, positions } = window.state;
    expect({ isLoggedIn, connectionOverlay }).toEqual({ isLoggedIn: true, connectionOverlay: null });
    expect(Object.keys(positions).length).toBeGreaterThan(3);

    const closing = terminal.close();
    link.close();
    await closing;
    await broker.close();
  },
  30_000,
);
