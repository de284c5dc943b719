import { isDeviceOnline } from '@/lib/phone-bridge';

/** The start page only asks. Telling of a change takes the channels, which come with the front-end's own service. */
export const MobileInternetService = { isInternetConnectionAvailable: isDeviceOnline };
