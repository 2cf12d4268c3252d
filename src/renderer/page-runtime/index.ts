export { PlatformSharedPagesRuntimeProvider } from './PlatformSharedPagesRuntimeProvider';
