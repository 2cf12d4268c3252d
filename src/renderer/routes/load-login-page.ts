import { createCodeLoader } from './code-loader';

export const loadLoginPage = createCodeLoader(() => import('../account/login/LoginPage'));
