/** The part of the error-reporting client that windows use; loaded on demand. */
export { addBreadcrumb, captureException, init, setUser, withScope } from '@sentry/react';
