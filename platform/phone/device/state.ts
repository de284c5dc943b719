import type { AndroidIntent, IosIntent } from '@/lib/phone-bridge';

/** What a phone keeps apart from its web view. */
export interface DeviceState {
  platformId: 'android' | 'ios';
  isOnline: boolean;
  /** The secure storage, by namespace and key. */
  secure: Record<string, string>;
  isSecureBroken: boolean;
  pushToken: string;
  isSubscribed: boolean;
  /** What Android started the app with. */
  launchIntent?: AndroidIntent;
  /** What iOS keeps until the app asks. */
  waitingShare?: IosIntent;
  /** Shared files as data URLs, by their addresses on the device. */
  files: Record<string, string>;
}

const KEY = 'simulated-device';

export const newPushToken = () => `push:${crypto.randomUUID()}`;

export const state: DeviceState = {
  platformId: 'android',
  isOnline: true,
  secure: {},
  isSecureBroken: false,
  pushToken: newPushToken(),
  isSubscribed: false,
  files: {},
  ...(JSON.parse(localStorage.getItem(KEY) ?? '{}') as Partial<DeviceState>),
};

export function change(values: Partial<DeviceState>): void {
  localStorage.setItem(KEY, JSON.stringify(Object.assign(state, values)));
}
