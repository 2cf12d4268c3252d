export { RegisterForm, type RegistrationContext } from './RegisterForm';
