export { LoginButton } from './LoginButton';
export { PasswordField } from './PasswordField';
export { PasswordInput } from './PasswordInput';
export { PersistentDialogContent } from './PersistentDialogContent';
export { PhoneField } from './PhoneField';
