import { AppConfig } from '../../../../core/config/AppConfig.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { storage } from '../../../../engine/storage.ts';
import { readJsonText } from '../../../../services/shared/jsonText.ts';

type Lists = { myPoker?: unknown; robotPoker?: unknown; flg?: unknown };

const mark = () => `isUploadLocalData${globalData.myUid}`;

/** The levels of the time when each device kept its own; they are copied to the service once and stay as they are. */
export const localLevels = {
  get isUploadLocalData(): boolean {
    return storage.get(mark()) === 'true';
  },
  set isUploadLocalData(isDone: boolean) {
    storage.set(mark(), String(isDone));
  },

  /** The level with index 1 first; some may be missing. */
  getEndgameData(): (Lists | null)[] {
    const levels = readJsonText(storage.get(`endgame${globalData.myUid}${AppConfig.ENV}`));
    return Array.isArray(levels) ? levels : [];
  },
};
