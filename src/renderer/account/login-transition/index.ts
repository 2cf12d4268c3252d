export { preloadLoginTransitionAudio } from './login-transition-audio';
export {
  isLoginTransitionAuthGuardActive,
  LOGIN_TRANSITION_PATH,
  type LoginTransition,
  loginTransition,
  useLoginTransitionFlow,
  waitForPaint,
} from './login-transition-flow';
