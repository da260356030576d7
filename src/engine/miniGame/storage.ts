import { DeviceStore } from '../storage.ts';
import { host } from './host.ts';

/** The platform's storage, which keeps up to 10 MB for each game. */
export const hostStorage = new DeviceStore({
  // For an unknown key, the platform returns an empty text.
  get: (key) => host.getStorageSync<string>(key) || null,
  set: (key, text) => host.setStorageSync(key, text),
  remove: (key) => host.removeStorageSync(key),
  keys: () => host.getStorageInfoSync().keys,
});
