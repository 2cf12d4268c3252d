export { ResetPasswordModal } from './ResetPasswordModal';
