import { AppConfig } from '../../../../core/config/AppConfig.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { storage } from '../../../../engine/storage.ts';
import { readJsonText } from '../../../../services/shared/jsonText.ts';

type Lists = { myPoker?: unknown; robotPoker?: unknown; flg?: unknown };

const uploadKey = () => `isUploadLocalData${globalData.myUid}`;

/**
 * A streamer's levels from the time when each device stored its own. They are uploaded to the service once, and aren't
 * changed on the device.
 */
export const localLevels = {
  get isUploadLocalData(): boolean {
    return storage.get(uploadKey()) === 'true';
  },
  set isUploadLocalData(isDone: boolean) {
    storage.set(uploadKey(), String(isDone));
  },

  /**
   * Returns the levels that this device has stored. The first entry is the level with index 1. Some levels may be
   * missing.
   */
  getEndgameData(): (Lists | null)[] {
    const levels = readJsonText(storage.get(`endgame${globalData.myUid}${AppConfig.ENV}`));
    return Array.isArray(levels) ? levels : [];
  },
};
