export { AppErrorFallback, ErrorBoundaryFallback, HeaderErrorFallback } from './fallbacks';
export { type ErrorFallbackProps, TarvikErrorBoundary } from './TarvikErrorBoundary';
