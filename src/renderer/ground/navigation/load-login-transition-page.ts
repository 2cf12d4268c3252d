import { createCodeLoader } from './code-loader';

export const loadLoginTransitionPage = createCodeLoader(
  () => import('../../pages/account/login-transition/LoginTransitionPage'),
);
