export { ClientCommandBar, isDarwinShell } from './ClientCommandBar';
export { shellLogger } from './shell-logger';
