/** The product-analytics client, loaded on demand, with what it needs to see unhandled errors. */
import 'posthog-js/dist/exception-autocapture';

export { posthog } from 'posthog-js';
