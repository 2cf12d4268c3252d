import { createCodeLoader } from './code-loader';

export const loadLoginTransitionPage = createCodeLoader(
  () => import('../account/login-transition/LoginTransitionPage'),
);
