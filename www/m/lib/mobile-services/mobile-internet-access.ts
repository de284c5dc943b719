import { Events } from '@/events';
import { isDeviceOnline, onDeviceEvent } from '@/lib/phone-bridge';
import { ventChannel } from '@/message-channels';

/** Tells the front-end when the phone loses the network and finds it again. */
export const MobileInternetService = {
  initialize(): void {
    onDeviceEvent('online', () => this.onDeviceOnline());
    onDeviceEvent('offline', () => this.onDeviceOffline());
  },

  isInternetConnectionAvailable: isDeviceOnline,

  onDeviceOnline(): void {
    console.log('Online');
    ventChannel.trigger(Events.GO_TO_MOBILE_ONLINE);
  },

  onDeviceOffline(): void {
    console.log('Offline');
    ventChannel.trigger(Events.GO_TO_MOBILE_OFFLINE);
  },
};

Object.assign(window, { MobileInternetService });
