import { type Currency, currencyOfType } from '../../core/config/currencies.ts';
import { D, rowsOf } from '../../core/config/D.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RoomRuleRow } from '../../core/state/rooms.ts';
import type { RoomToEnter } from '../../core/state/tableRecords.ts';
import { COINS } from '../player/items.ts';
import { countOf } from '../player/me.ts';
import type { Insurance } from './insurance.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    roomRule: RoomRow;
    gameRule: RuleRow;
  }
}
declare module '../../core/state/tableRecords.ts' {
  interface RoomToEnter {
    /** The streamer at whose table the player wants to play. */
    anchorId?: number;
  }
}

/** Configuration row of a coin room. */
export interface RoomRow extends RoomRuleRow {
  roomid: number;
  gameid: number;
  personnum: number;
  roomrule: number[];
  /** The maximum balance for the room; -1 for no limit. */
  maxcoins: number;
  /** The minimum balance for staying in the room after a hand. If it is missing, `mincoins` applies. */
  leavecoins?: number | null;
  /** Opening hours of the room, from and to. If they are missing, the room is always open. */
  Opentime?: number[] | null;
  Showduration?: number[] | null;
  /** Row of `gameRule` with the rule set of the room. */
  playId: number;
  /** If set, players who choose this room get a desk in the room with this id instead. */
  BackRoomid?: number | null;
  /** 4 for rooms that the hall's quick start never returns to, for example those of the make-ten game. */
  gameType?: number | null;
  /**
   * The card that doubles the score of a hand, how many of these cards a hand takes, and 1 if players can watch an
   * advertisement instead. If the third value is missing, the cards can't be used in this room.
   */
  itemuse?: number[] | null;
  /** 1 if players who have run out of money can use revive coins to stay in the game. */
  revive?: number | null;
  /** Determines whether several hands are played in a row; see `hasSeveralHands`. */
  roomround?: number | null;
  /**
   * How cards insure a lost hand: the card, an unused number, the loss that one card covers, and the percentage that is
   * refunded.
   */
  noless?: Insurance | null;
  /** The base stake, and the price of a hand: coins, or stamina in some games. */
  golddeposit?: number;
  roomticket?: number;
  /** The payout cap for a single payment, as an amount, and as a multiple of the stake. 0 means no limit. */
  ceilingcoins?: number;
  ceilingmultiple?: number;
}

/** A rule set with its rooms, from the lowest to the highest. */
export interface RuleRow {
  ruleid: number;
  gameid: number;
  roomid: number[];
  rulename: string;
  /** The special rule of each room, in the order of the rooms. */
  specialrule?: readonly string[] | null;
  /** Row of `systemUI` that opens the lobby of the rule set. */
  goto?: number | null;
}

/** The value of `roomround` from which on several hands are played in a row at the same desk. */
const SEVERAL_HANDS = 100;

export const roomRow = (room: number): RoomRow | undefined => D.roomRule[room];
/** Whether several hands are played in a row in the room, with the same players. */
export const hasSeveralHands = (row: RoomRow | undefined): boolean => (row?.roomround ?? 0) >= SEVERAL_HANDS;
export const ruleRow = (rule: number): RuleRow | undefined => D.gameRule[rule];

/** Returns the rule sets that can be played in this client. */
export const playableRules = (): RuleRow[] =>
  rowsOf(D.gameRule).filter(({ gameid }) => GameScence[gameid] !== undefined);

/** Returns the room whose table the player sees. It can differ from the room in which the server has found a desk. */
export const currentRoom = (): number =>
  globalData.goldShowSiteID > 0 ? globalData.goldShowSiteID : globalData.goldSiteID;

export function roomToEnter({ roomid, personnum, gameid, roomrule }: RoomRow): RoomToEnter {
  return { isNormal: true, room_id: roomid, user_num: personnum, game_id: gameid, rule: roomrule };
}

/** Returns the currency that players win and lose in a coin room. */
export const currencyOf = (room: number): Currency => currencyOfType(D.roomRule?.[room]?.ruletype);

/** Whether players win and lose coins in the room. Only balances in coins are part of other players' records. */
export const usesCoins = (room = globalData.goldSiteID): boolean => currencyOf(room).item === COINS;

/** Returns how much of the room's currency the player has. */
export const balanceIn = (room: number): number => countOf(currencyOf(room).item);
