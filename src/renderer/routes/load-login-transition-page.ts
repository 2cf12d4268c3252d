export const loadLoginTransitionPage = () => import('../account/login-transition/LoginTransitionPage');
