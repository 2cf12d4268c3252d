export { startHost } from './host';
export { openUserData } from './open-user-data';
