import { D, rowsOf } from '../../core/config/D.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RoomRuleRow } from '../../core/state/rooms.ts';
import type { RoomToEnter } from '../../core/state/tableRecords.ts';
import { hub } from '../../hub.ts';
import { COINS } from '../player/items.ts';
import { me } from '../player/me.ts';

declare module '../../core/state/tableRecords.ts' {
  interface RoomToEnter {
    /** The streamer whom the player wants to meet. */
    anchorId?: number;
  }
}

/** A coin room. Columns that don't apply are null. */
export interface RoomRow extends RoomRuleRow {
  roomid: number;
  gameid: number;
  personnum: number;
  roomrule: unknown;
  /** -1 without a limit. */
  maxcoins: number;
  /** The least to stay with after a hand; without it `mincoins` counts. */
  leavecoins?: number | null;
  /** From hour to hour; without it the room is always open. */
  Opentime?: number[] | null;
  Showduration?: number[] | null;
  /** Row of `gameRule`. */
  playId: number;
  /** Takes its players in its place. */
  BackRoomid?: number | null;
  /** 4 for rooms that the player is never led back to. */
  gameType?: number | null;
  /** The card that doubles the score, and how many of it a hand takes. */
  itemuse?: number[] | null;
  /** 1 where coins keep players in the game whose money is gone. */
  revive?: number | null;
  /** From 100 on several hands are played in a row at the same desk. */
  roomround?: number | null;
  /** The card that insures a lost hand, an unused number, the loss that one of them covers, and the percentage waived. */
  noless?: number[] | null;
}

/** A rule with its rooms, from the lowest to the highest. */
export interface RuleRow {
  ruleid: number;
  gameid: number;
  roomid: number[];
  rulename: string;
  /** What is special about each of its rooms, in their order. */
  specialrule?: readonly string[] | null;
  /** Row of `systemUI`. */
  goto?: number | null;
}

export const roomRow = (room: number): RoomRow | undefined => D.roomRule[room] as RoomRow | undefined;
/** Several hands are played in a row there, with the same players. */
export const isPlayedInRows = (row: RoomRow | undefined): boolean => (row?.roomround ?? 0) >= 100;
export const ruleRow = (rule: number): RuleRow | undefined => D.gameRule[rule];

/** Rules that can be played in this client. */
export const playableRules = (): RuleRow[] =>
  rowsOf<RuleRow>(D.gameRule).filter(({ gameid }) => GameScence[gameid] !== undefined);

/** The room whose table the player sees. */
export const currentRoom = (): number =>
  globalData.goldShowSiteID > 0 ? globalData.goldShowSiteID : globalData.goldSiteID;

export function toEnter({ roomid, personnum, gameid, roomrule }: RoomRow): RoomToEnter {
  return { isNormal: true, room_id: roomid, user_num: personnum, game_id: gameid, rule: roomrule };
}

/** What a room is played for. */
export interface Currency {
  name: string;
  item: number;
  shopPage: kShopMenu;
  /** How much of it the player has. */
  balance: number;
}

export function currencyOf(room: number): Currency {
  if (globalData.isSuibeiRule(room)) {
    const item = globalData.secondGoldID;
    const balance = hub.userBagManager.getValidItemCountById(item);
    return { name: '穗贝', item, shopPage: kShopMenu.SUIBEI, balance };
  }
  const balance = me().gold_bean;
  return { name: '金币', item: COINS, shopPage: kShopMenu.COIN, balance };
}
