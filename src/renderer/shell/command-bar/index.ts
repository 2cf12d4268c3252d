export { ClientCommandBar, isDarwinShell, TARVIK_COMMAND_BAR_ID } from './ClientCommandBar';
export { shellLogger } from './shell-logger';
