/**
 * Records of the session state that the code of rooms and tables fills in. That code declares further fields in a
 * `declare module` for this file.
 */

/** The player on a seat of the desk; `uid` is 0 for an empty seat. */
export interface DeskPlayer {
  uid: number;
  site: number;
  score: number;
  head?: string;
  nick?: string;
}

/** Parameters with which the coin-room lobby opens. */
export interface LobbyParameters {
  rule_ids?: (number | string)[];
  defult_select?: number | string;
  left_active?: boolean | 'true' | 'false';
  /** Set if the lobby is the one of the battle rooms. */
  game_id?: number;
}

/** The room that the player is entering or has entered last. */
export interface RoomToEnter {
  /**
   * False if the table is opened by requesting its current state, for example when the player returns to a running
   * hand.
   */
  isNormal?: boolean;
  room_id?: number;
  game_id?: number;
  user_num?: number;
  play_type?: number;
  /** Id of the friend room; in a replay, of the room in which the hand was played. */
  bfID?: number;
}

export interface TableClient {
  load_game(): unknown;
  unload_game(): unknown;
  /** Searches for players, in coin rooms. */
  startGame?(): void;
}

export interface TableData {
  /** Time to think, in seconds; not set if it is 0 or less. */
  currThinkTime: number;
  /** Whether the divine-beast room was open when the hand started. */
  start_currgod_active: boolean;
}

/** The configuration of one game, created from the class that the game has registered. */
export interface GameConfig {
  /** Replaces common forms by the game's own ones, until `Reload` is called. */
  Overload(): void;
  Reload(): void;
}

/** The promotion code that links the player to a streamer. */
export interface ExchangeRecord {
  exchange_code: string;
  /** When the promotion code expires, as a timestamp in seconds. */
  expired: number;
}
