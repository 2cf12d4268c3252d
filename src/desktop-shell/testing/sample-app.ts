import { createDesktopShell, type ShellWindow } from '..';

/** The smallest app on the real shell, for its end-to-end test. Tells what happens as lines of JSON. */
const { SAMPLE_USER_DATA = '', SAMPLE_PAGES = '', SAMPLE_SERVICE = '' } = process.env;
const tell = (event: string, detail?: unknown) => console.log(JSON.stringify({ event, detail }));

const shell = createDesktopShell({
  appName: 'Sample',
  appVersion: '1.0.0',
  appId: 'quorvane-tarvik-sample',
  packaged: true,
  rendererDir: SAMPLE_PAGES,
  resourcesDir: SAMPLE_PAGES,
  userDataDir: SAMPLE_USER_DATA,
  serviceOrigins: [SAMPLE_SERVICE],
  firstWindow: { contentSize: { width: 740, height: 460 }, backgroundColor: '#0c1220' },
  bridgeScript: '(transport) => { globalThis.bridge = transport; }',
  log: (level, message, detail) => tell('log', { level, message, detail: String(detail) }),
});

shell.channels.handle('echo', (_sender: ShellWindow, ...args: unknown[]) => args);
shell.channels.handle('fail', () => {
  throw new Error('合约不存在');
});
shell.channels.handleSync('echo', (sender: ShellWindow, ...args: unknown[]) => [sender.id, ...args]);
shell.channels.onMessage('note', (_sender: ShellWindow, ...args: unknown[]) => tell('note', args));
shell.channels.handle('push', (sender: ShellWindow, payload: unknown) => {
  sender.send('first', payload);
  sender.send('second', payload);
});

shell.app.on('activated', () => tell('activated'));
shell.app.on('quitRequested', ({ urgent }) => tell('quitRequested', urgent));

await shell.app.whenReady();
const window = shell.windows.create({ contentSize: { width: 740, height: 460 }, title: 'Sample' });
window.on('newWindowRequested', (url) => tell('newWindowRequested', url));
window.on('readyToShow', () => tell('readyToShow', window.contentSize()));
window.on('closeRequested', (request) => {
  tell('closeRequested');
  request.hold();
});
window.onShortcut({ key: 'q', control: true }, () => shell.app.requestQuit());
await window.loadRoute('/login');
await window.center();
await window.show();
tell('loaded', { url: window.url(), bounds: window.bounds(), displays: shell.screen.displays() });
