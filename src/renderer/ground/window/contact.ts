import { getServiceSettings } from '@/bridge';

const { contactEmail, contactQrCodeUrl } = getServiceSettings();

/** How users reach the people behind the product. Either text is empty where nothing is set. */
export const QUORVANE_CONTACT = { email: contactEmail, qrCodeUrl: contactQrCodeUrl } as const;
