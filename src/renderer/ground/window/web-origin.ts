import { getServiceSettings } from '@/bridge';

/** Origin of the Quorvane service, without a trailing slash. */
export const WEB_ORIGIN = getServiceSettings().webOrigin;
