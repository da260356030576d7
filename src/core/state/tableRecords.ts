/**
 * What the session state holds for the code of rooms and tables. Whoever fills one of these records declares its
 * further fields in a `declare module` for this file.
 */

/** Who sits on a seat of the desk; `uid` is 0 for an empty one. */
export interface DeskPlayer {
  uid: number;
  site: number;
  score: number;
  head?: string;
  nick?: string;
}

/** The room being entered or played. */
export interface RoomToEnter {
  /** Entered from its lobby, not by coming back to a running table. */
  isNormal?: boolean;
  room_id?: number;
  game_id?: number;
  user_num?: number;
  play_type?: number;
  /** The friends room; for a replay the one in which the hand was played. */
  bfID?: number;
}

export interface TableClient {
  load_game(): unknown;
  unload_game(): unknown;
  /** Asks for players, in coin rooms. */
  startGame?(): void;
}

export interface TableData {
  /** Seconds to think; not set when 0 or less. */
  currThinkTime: number;
  /** The divine-beast room was open when the hand began. */
  start_currgod_active: boolean;
}

/** The configuration of one game, made from the class that the game registered. */
export interface GameConfig {
  /** Puts the game's own forms in place of the common ones, until `Reload`. */
  Overload(): void;
  Reload(): void;
}

/** Binds the player to a streamer. */
export interface ExchangeRecord {
  exchange_code: string;
  /** Seconds. */
  expired: number;
}
