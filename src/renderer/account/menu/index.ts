export { ClientUserMenu } from './ClientUserMenu';
