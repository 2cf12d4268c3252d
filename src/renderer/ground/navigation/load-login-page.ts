import { createCodeLoader } from './code-loader';

export const loadLoginPage = createCodeLoader(() => import('../../pages/account/login/LoginPage'));
