export { LoginButton } from './LoginButton';
export { PasswordField } from './PasswordField';
export { PasswordInput } from './PasswordInput';
export { PhoneField } from './PhoneField';
