export { type ApiClientConfig, type ApiRequest, http, initApiClient } from './api-client';
export { ApiError, type ApiErrorDetails } from './api-error';
export { dropClientTicket } from './client-ticket';
export { createRequestSignatureHeaders } from './salt-signature';
