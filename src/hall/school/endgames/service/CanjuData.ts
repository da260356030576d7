import { clock, type Stop } from '../../../../engine/clock.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    canjuData: CanjuData;
  }
}

const canjuConfig = { hasDifficulty: 1, difficulty: 2, maxLevel: 999 } as const;

interface LevelRecord {
  levelid: number;
  /** Number of stages that the player has passed, and number of all stages in the level. */
  pass: number;
  total: number;
}

/** Response to a login at the puzzle service. All times are in seconds. */
export interface LoginReply {
  token: string;
  uid: string | number;
  config: object;
  /** Maximum and current number of keys, with which the player pays for stages. */
  keyinit: number;
  keynum: number;
  promptcard: number;
  /** How long a new key takes to regenerate. */
  time_gab: number;
  /** When the next key began to regenerate; 0 if no key is regenerating. */
  time_rec: number;
  time_now: number;
  reconnect: unknown;
}

/** Distance between two stages on a level's map, and the number of stages before the map begins to scroll. */
const STAGE_DISTANCE = 182;
const UNSCROLLED_STAGES = 4;

/**
 * The player's data on the puzzle service. A login fills it, and another account gets a new instance. Some fields are
 * only stored, because the service sends them.
 */
export class CanjuData {
  /** The token that is part of every signature. */
  u_token = '';
  /** The player's id on the puzzle service. */
  myUid: string | number = '';
  area_id = '';
  u_nick = '';
  u_headurl = '';
  /** Maximum number of keys, current number, and number at the login. The player pays for stages with keys. */
  all_key = 0;
  u_keys = 0;
  powerValue = 0;
  /**
   * How long a key takes to regenerate, and the time left for the next one, in seconds; 0 if no key is regenerating.
   */
  time_gap = 0;
  time_left = 0;
  u_cards = 0;
  u_stone = 0;
  costconfig: object = {};
  reconn: unknown = null;

  LevelList: LevelRecord[] = [];
  WarInfoMap = new Map<number, { key_num: number }[]>();
  currSelectLevelRecord: number[] = [];
  currStage = 0;
  private stopTick: Stop | null = null;

  init(): void {
    this.WarInfoMap = new Map();
    this.currSelectLevelRecord.push(0, 0, 0);
  }

  /** Stores the response to a login. */
  signedIn(response: LoginReply, area: string, nick: string): void {
    this.area_id = area;
    this.u_nick = nick;
    this.u_token = response.token;
    this.myUid = response.uid;
    this.u_cards = response.promptcard;
    this.costconfig = response.config;
    this.reconn = response.reconnect;

    this.storeKeys(response);
    this.setPowerTime();
  }

  /** Stores how many keys the player has, and when the next one will have regenerated. */
  private storeKeys({
    keyinit: maxKeys,
    keynum: keys,
    time_gab: timePerKey,
    time_now: now,
    time_rec,
  }: LoginReply): void {
    this.all_key = maxKeys;
    this.u_keys = keys;
    this.powerValue = keys;
    this.time_gap = timePerKey;

    const isRegenerating = time_rec > 0 && keys < maxKeys;
    const timeSinceStart = now - time_rec;
    this.time_left = isRegenerating ? timePerKey - timeSinceStart : 0;
  }

  // ---- keys: not shown anywhere yet

  /**
   * Starts the countdown for the next key, with which players pay for puzzle stages. It stops when no further key
   * regenerates.
   */
  setPowerTime(): void {
    this.stopTick ??= clock.every(1000, () => this.powerTime());
  }

  stop(): void {
    this.stopTick?.();
    this.stopTick = null;
  }

  /** Counts down one second until the next key, and adds the key when the time is over. */
  powerTime(): void {
    const hasAllKeys = this.u_keys >= this.all_key;
    if (hasAllKeys) this.time_left = 0;

    if (this.time_left <= 0) {
      this.stop();
      return;
    }

    this.time_left--;
    if (this.time_left > 0) return;

    // The key is ready. Unless the player now has all keys, the countdown begins again for the next one.
    this.u_keys++;
    if (this.u_keys < this.all_key) this.time_left = this.time_gap;
  }

  // ---- progress: not shown anywhere yet

  getLevelInfo(levelid: number): LevelRecord | null {
    return this.LevelList.find((level) => level.levelid === levelid) ?? null;
  }

  /** Returns the data of a stage, or null if they are unknown. Stages are counted from 1. */
  getWarInfo(levelid: number, stage: number): { key_num: number } | null {
    return this.WarInfoMap.get(levelid)?.[stage - 1] ?? null;
  }

  /**
   * Returns the number of keys that a stage costs. Only the next stage costs anything. Not used yet; meant for windows
   * that show a level as a map of its stages.
   */
  getCurrCoinByWar(levelid: number, stage: number): number {
    const isNext = this.getLevelInfo(levelid)?.pass === stage - 1;
    return isNext ? (this.getWarInfo(levelid, stage)?.key_num ?? 0) : 0;
  }

  /**
   * Returns how far the map of a level has to be scrolled to show a stage. If `stage` is 0, this is the next stage. Not
   * used yet; meant for windows that show a level as a map of its stages.
   */
  getLevelOffset(levelid: number, stage: number): number {
    const level = this.getLevelInfo(levelid);
    if (!level) return 0;

    // For the last two stages, the map doesn't scroll any further.
    const shownStage = stage || level.pass + 1;
    const lastScrollStage = level.total - 2;
    if (shownStage > lastScrollStage) return STAGE_DISTANCE * (lastScrollStage - UNSCROLLED_STAGES);
    return STAGE_DISTANCE * Math.max(0, shownStage - UNSCROLLED_STAGES);
  }

  /**
   * Selects the next stage and returns its number. Not used yet; meant for windows that start the next stage without
   * returning to the list.
   */
  nextStage(): number {
    this.currStage = Math.min(this.currStage + 1, canjuConfig.maxLevel);
    return this.currStage;
  }
}
