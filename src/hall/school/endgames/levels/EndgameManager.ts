import { ManagerHelper } from '../../../../core/cache/ManagerHelper.ts';
import { sleep } from '../../../../core/timers/sleep.ts';
import type { Stop } from '../../../../engine/clock.ts';
import { hub } from '../../../../hub.ts';
import type { Reply } from '../service/CanjuHttp.ts';
import { createLevel, type endgameData, readStage, toRemoteData } from './endgameData.ts';
import { localLevels } from './localLevels.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    endgameManager: EndgameManager;
  }
}

/** The level that is shown on the teaching board, and its position in the list, starting at 0. */
interface LevelPokerData {
  endgameData: endgameData;
  levelIdx: number;
}

/** A streamer's levels, as far as they have been loaded. */
interface Levels {
  /** Indexes of the levels in ascending order; null until the service has returned the list. */
  indexes: number[] | null;
  readonly records: Map<number, endgameData>;
  picked: LevelPokerData | null;
  /** Number of the selected level, 0 for none. */
  selected: number;
}

const emptyLevels = (): Levels => ({ indexes: null, records: new Map(), picked: null, selected: 0 });

/** How many times missing levels are requested, and the pause in between, in milliseconds. */
const MAX_ATTEMPTS = 3;
const RETRY_DELAY = 500;

/**
 * Manages a streamer's levels, which are stored on the puzzle service. A change only counts once the service has
 * confirmed it, and failures return null or false, never an empty list. The number that players see is a level's
 * position in the list, starting at 1.
 */
export class EndgameManager extends ManagerHelper {
  private levels = emptyLevels();

  override on_account_change(): void {
    super.on_account_change();
    this.levels = emptyLevels();
  }

  get canjuIdxArr(): readonly number[] | null {
    return this.levels.indexes;
  }

  get selectMissionID(): number {
    const { indexes, selected } = this.levels;
    if (indexes && selected > indexes.length) this.levels.selected = 0;
    return this.levels.selected;
  }

  set selectMissionID(number: number) {
    this.levels.selected = Math.max(0, number);
  }

  /** Fetches the list of levels from the service, and uploads levels that only exist on this device. */
  async getIdxList(): Promise<readonly number[] | null> {
    const { levels } = this;
    const response = await this.callService(levels, 'list');
    if (!response) return null;

    const remoteIndexes = new Set<number>(Array.isArray(response.data) ? response.data.map(Number) : []);
    const isUploadDone = localLevels.isUploadLocalData;
    const uploadedIndexes = isUploadDone ? [] : await this.uploadMissing(levels, remoteIndexes);
    levels.indexes = [...remoteIndexes, ...uploadedIndexes].sort((a, b) => a - b);

    const hasAccountChanged = levels !== this.levels;
    return hasAccountChanged ? null : levels.indexes;
  }

  /** Returns the level with this index, from the service unless it has already been loaded. */
  async getIdxData(idx: number): Promise<endgameData | null> {
    const { levels } = this;
    const cachedRecord = levels.records.get(idx);
    if (cachedRecord) return cachedRecord;

    const response = await this.callService(levels, 'get', { idx });
    const record = response && readStage(idx, response.data);
    if (record) levels.records.set(idx, record);

    return record;
  }

  /**
   * Returns all levels, or null if any of them can't be loaded. None may be missing, because their positions determine
   * their numbers.
   */
  async getIdArrData(indexes: readonly number[]): Promise<endgameData[] | null> {
    const { levels } = this;
    let hideProgress: Stop = () => {};

    for (let attempt = 1; attempt <= MAX_ATTEMPTS; attempt++) {
      const records = await Promise.all(indexes.map((idx) => this.getIdxData(idx)));
      const loadedRecords = records.filter((record) => record !== null);
      hideProgress();

      const isComplete = loadedRecords.length === indexes.length;
      if (isComplete) return loadedRecords;

      const hasAccountChanged = levels !== this.levels;
      if (hasAccountChanged) return null;

      if (attempt < MAX_ATTEMPTS) {
        // Show how many levels have been loaded, until the next attempt has ended.
        hideProgress = hub.UiWaiting.showWaiting(`${loadedRecords.length}/${indexes.length}\n加载中...`);
        await sleep(RETRY_DELAY);
      }
    }

    hub.UiToast.showToast('关卡加载失败，请稍后重试');
    return null;
  }

  setIdxData(record: endgameData): Promise<boolean> {
    return this.save(this.levels, record);
  }

  /**
   * Creates an empty level after all those that the service has now, and after those that this device still has to
   * upload.
   */
  async newSaveData(): Promise<endgameData | null> {
    const { levels } = this;
    const indexes = await this.getIdxList();
    if (!indexes) return null;

    const lastRemoteIndex = indexes.at(-1) ?? 0;
    const lastLocalIndex = localLevels.isUploadLocalData ? 0 : localLevels.getEndgameData().length;
    const newIndex = Math.max(lastRemoteIndex, lastLocalIndex) + 1;

    const record = createLevel(newIndex);
    const isSaved = await this.save(levels, record);
    if (!isSaved) return null;

    levels.indexes = [...indexes, newIndex];
    return record;
  }

  async delIdxData(idx: number): Promise<boolean> {
    const { levels } = this;
    const response = await this.callService(levels, 'del', { idx });
    if (!response) return false;

    levels.records.delete(idx);
    levels.indexes = levels.indexes?.filter((other) => other !== idx) ?? null;
    return true;
  }

  clearData(idx: number): Promise<boolean> {
    return this.setIdxData(createLevel(idx));
  }

  /** Selects the level at this position, starting at 0, for the teaching board. */
  async setLevelPokerData(position: number): Promise<boolean> {
    const { levels } = this;
    const idx = levels.indexes?.[position];
    const record = idx === undefined ? null : await this.getIdxData(idx);
    if (!record) {
      hub.UiToast.showToast('无关卡信息');
      return false;
    }

    levels.picked = { endgameData: { ...record }, levelIdx: position };

    return true;
  }

  getLevelPokerData(): LevelPokerData | null {
    return this.levels.picked;
  }

  private async save(levels: Levels, record: endgameData): Promise<boolean> {
    const { idx } = record;
    const stage = JSON.stringify(toRemoteData(record));
    const response = await this.callService(levels, 'set', { idx, stage });
    if (!response) return false;

    levels.records.set(idx, record);
    return true;
  }

  /**
   * Uploads the levels that only exist on this device, and returns their indexes. Levels that the service already has
   * aren't replaced, because its versions are newer. If an upload fails, the next list request tries again.
   */
  private async uploadMissing(levels: Levels, remoteIndexes: ReadonlySet<number>): Promise<number[]> {
    const storedLevels = localLevels.getEndgameData();
    const uploadedIndexes: number[] = [];
    let hideProgress: Stop = () => {};

    for (const [position, lists] of storedLevels.entries()) {
      const idx = position + 1;
      if (!lists || remoteIndexes.has(idx)) continue;

      hideProgress = hub.UiWaiting.showWaiting(`${idx}/${storedLevels.length}\n同步配置中...`);
      const isUploaded = await this.save(levels, createLevel(idx, lists));
      if (!isUploaded) {
        hideProgress();
        return uploadedIndexes;
      }

      uploadedIndexes.push(idx);
    }

    hideProgress();
    const hasAccountChanged = levels !== this.levels;
    if (!hasAccountChanged) localLevels.isUploadLocalData = true;
    return uploadedIndexes;
  }

  /**
   * Returns the service's response if it reports success. Nothing is sent or accepted for an account that has logged
   * out.
   */
  private async callService(
    levels: Levels,
    way: 'list' | 'get' | 'set' | 'del',
    fields: { idx?: number; stage?: string } = {},
  ): Promise<Reply | null> {
    const send = async () => {
      if (levels !== this.levels) return null;
      const response = await hub.canjuService.auchorStage({ uid: hub.canjuData.myUid, way, ...fields });
      return levels === this.levels ? response : null;
    };

    let response = await send();

    // The last login may have failed, or the service may have been restarted, so log in and try again. With a token,
    // this doesn't apply to `get`, which is also refused if the level doesn't exist.
    const isRefused = !!response?.status;
    const isLoggedOut = !hub.canjuData.u_token;
    const mayNeedLogin = isRefused && (isLoggedOut || way !== 'get');
    if (mayNeedLogin) {
      const isLoggedIn = await hub.canjuManager.canjuLogin();
      if (isLoggedIn) response = await send();
    }

    return response?.status === 0 ? response : null;
  }
}
