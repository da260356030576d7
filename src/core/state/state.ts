import { app } from '../../engine/app.ts';
import { BATTLE_CURRENCY, SECOND_CURRENCY } from '../config/currencies.ts';
import type { ABTESTTYPE } from '../constants/ABTESTTYPE.ts';
import { GAME_ID } from '../constants/GAME_ID.ts';
import { GAME_TYPE } from '../constants/GAME_TYPE.ts';
import { guideIDByName } from '../constants/guideIDByName.ts';
import { SCENE_TYPE } from '../constants/SCENE_TYPE.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import { serverTime } from '../tools/serverTime.ts';
import type { FriendsRoom } from '../wire/hall/friendsRooms.ts';
import type { MatchRecord } from '../wire/matchTypes.ts';
import { BfStatus } from './BfStatus.ts';
import { DeskState } from './DeskState.ts';
import type {
  DeskPlayer,
  ExchangeRecord,
  GameConfig,
  LobbyParameters,
  RoomToEnter,
  TableClient,
  TableData,
} from './tableRecords.ts';

declare module '../config/D.ts' {
  interface Tables {
    Client_Config: ClientConfigRow;
    globalConfig: ClientConfigRow;
  }
}

declare module '../events/Events.ts' {
  interface Events {
    /**
     * Sent when the player's promotion code has changed, or the balance that a table shows next to the code. Only the
     * table includes this balance, as `score`.
     */
    ExchangeData_Update: [data: [record: ExchangeRecord | null, score?: number]];
  }
}

/**
 * One row of the client's settings, with a number, a text, a list of numbers, or several of these. The tables
 * `Client_Config` and `globalConfig` contain these rows by id.
 */
export interface ClientConfigRow {
  globalInt32?: number;
  globalInt64?: number;
  globalString?: string;
  globalArry?: number[];
}

/** What belongs to the player's account, including the room that they entered last. Times are in seconds. */
export const newAccount = () => ({
  myUid: 0,
  /** True once the socket login is complete. */
  loginState: false,
  /** When the account was created. */
  register_time: 0,
  isFirstLogin: false,
  /** True while a new player still has to choose their first game in the hall. */
  isFirstGuide: false,
  /** Whether the creation of the account was reported to the advertiser. */
  isSendCreateMessgae: false,
  /** True if two accounts of the player have been merged and the gift for this hasn't been claimed yet. */
  isMergeUser: false,
  /** Result of the identity check, and the number and name on the player's identity card. */
  card_RealName: 1,
  card_ID: '',
  card_Name: '',
  /**
   * Id of the player's A/B test, and the player's group for each `ABTESTTYPE`. The group is 0 before the test starts
   * and after it has ended.
   */
  char_id: undefined as number | undefined,
  group_id: undefined as Record<ABTESTTYPE, number> | undefined,
  group_data: { char_id: 0, group_list: [] as any[] },
  /** The current season of the players' ranking. */
  curSeason: 0,
  hasExchangeCode: false,
  _currExchangeData: null as ExchangeRecord | null,
  /** If set, the coin-room lobby opens on the next return to the hall. */
  enterGoldMainParms: null as LobbyParameters | null,
  /** The game, level and rule set chosen in the coin-room lobby. */
  selectedGameID: 0,
  selectedLevel: 0,
  selectedRuleID: 0,
  /** When unlimited stamina for the puzzles ends. */
  maxInfiniteExpire: 0,
  /** Whether the player wants to see the popup with recommended hands. */
  dbxlTJpaiPop: true,
  _12xzTJpaiPop: true,
  entergame: undefined as RoomToEnter | undefined,
});

/** What belongs to a tournament, a replay or a friend room. */
export const newEvent = () => ({
  /** Id of the tournament; above 0 while the player is in one. */
  matchID: 0,
  CurMatchConfig: null as MatchRecord | null,
  templateID: 0,
  round_infos: null as any[] | null,
  /** Round of the tournament, from 1. */
  cur_lunci: 1,
  IsReplaying: false,
  isReplayPause: false,
  /** The friend room that the player is in, once it was fetched. */
  bfData: null as FriendsRoom | null,
});

/** What belongs to the desk and the room where the player is. */
export const newPlace = () => ({
  gameID: GAME_ID.majiang_none as number,
  deskID: 0,
  /** The player's own seat, or the seat from which they watch their assistant or a replay; -1 if there is none. */
  mySite: -1,
  /** The seat from which an onlooker watches. */
  viewSite: -1,
  /** Id of the coin room. */
  goldSiteID: -1,
  /** If above 0, shown in place of `goldSiteID`. */
  goldShowSiteID: 0,
  /** Id of the friend room that the player is in, or 0. */
  bfID: 0,
  bfStatus: BfStatus.none as BfStatus,
  deskStateType: DeskState.none as DeskState,
});

/** Account level and experience before the first hand and after the last one during a stay in coin rooms; -1 at first. */
export const newProfit = () => ({
  gold_profit_initLevel: -1,
  gold_profit_initExp: -1,
  gold_profit_nowLevel: -1,
  gold_profit_nowExp: -1,
  gold_profit_recordList: [] as any[],
});

/** The objects that play the open table. */
export const newTable = () => ({
  gameClient: undefined as TableClient | undefined,
  gameData: undefined as TableData | undefined,
  /** Not used so far; for tables that need an additional object. */
  _gameJssk: undefined as any,
  /** Decoder of the table's messages. */
  gameCurrMsg: undefined as any,
  gameSound: undefined as any,
  /** The room that the table was made for. `entergame` may already be the next one. */
  tableRoom: undefined as RoomToEnter | undefined,
  c10_GameDesk: null as any,
  /**
   * In the make-ten game, an object whose `netMode` says whether the game runs only on the device or against other
   * players.
   */
  game_tools: null as any,
});

/**
 * The state of the session and of the table being played. Times are in milliseconds unless noted otherwise. All parts
 * read it as `globalData`, but only the functions in this folder write it. Fields that end with something belong into its
 * group above, which is then reset as a whole.
 */
export const state = {
  ...newAccount(),
  ...newEvent(),
  ...newPlace(),
  ...newProfit(),
  ...newTable(),
  // Until the first table was left, these have other values.
  round_infos: [] as any[] | null,
  viewSite: 0,
  goldSiteID: 0,

  // ---- device and client

  /** True from the first login of the day, with any account, until the client is closed. */
  isFirstLogin_day: false,
  /** True while the socket is connected. */
  netState: false,
  /** Type of the network connection, as reported by the native shell; 0 without a network. */
  netType: -1,
  /** Half the round-trip time of the last keepalive; 640 after a disconnect. */
  netDelayTime: 46,
  isInBackground: false,
  /** Server time when the client went to the background; 0 in the foreground. */
  startInBackgroundTime: 0,
  /** Unused so far; for parts that need to know whether the login screen is showing. */
  inLoginMain: false,
  /** Information that the native shell passed at start-up. */
  START_INFO: {} as Record<string, any>,
  /** The player's location. */
  ip_info: { province: '', city: '', area: '' },
  /** How many times the bundle "game" was loaded. */
  packLoaded: 0,
  isLoadGameScence: false,
  currActivtyScene: SCENE_TYPE.NONE as SCENE_TYPE,
  /**
   * True while the window of the themed summon, a prize draw for skins, is open. Rewards then appear in a popup of
   * their own.
   */
  isSummonOpened: false,
  exchangeCodeActived: false,
  /** True while the player is in a game with a scene of its own, outside the usual flow of tables. */
  isInThirdGame: false,
  /** Pictures of the special tiles of the zodiac table, by tile value. */
  // biome-ignore format: one line for each kind
  _12xzspecialPaivalMap: {
    56: '128', 57: '131', 58: '120', 59: '123', 60: '126', 61: '129',
    62: '121', 63: '125', 64: '127', 65: '130', 66: '122', 67: '124',
    81: '132', 82: '133', 83: '134',
  } as Record<number, string>,
  /** Configurations of games by game id, created when they are first needed. */
  mjconfigall: [] as GameConfig[],
  /** iOS packages up to this version show these desks without animation. */
  ios_not_skeleton_Code: 2002,
  skeleton_desk: ['desk_Node_jijia', 'desk_Node_lovelyroom'],
  /** Base score. Unused so far. */
  difen: 100,

  // ---- set again for each table

  gameType: GAME_TYPE.NET_GAME as GAME_TYPE,
  /** Whether the scripted tutorial is running, and what it teaches. */
  isguide: false,
  guideType: guideIDByName.PENG as guideIDByName,
  deskPlayers: [] as DeskPlayer[],
  /**
   * If players from different rooms sit together, the desk uses other ids for them. This maps those ids to the players'
   * own ones.
   */
  mixDeskPlayers: {} as Record<number, number>,
  /** Number of seats. */
  pNumMax: 4,

  // ---- derived

  /** Server time minus local time. */
  get deltatime(): number {
    return serverTime.offset;
  },
  /** The size for which screens are designed. Unused so far; for windows that place nodes by it. */
  get drWidth(): number {
    return app.design.width;
  },
  get drHeight(): number {
    return app.design.height;
  },
  /** Factor by which stored amounts of `secondGoldID` are multiplied for display. */
  get ratio(): number {
    return SECOND_CURRENCY.ratio;
  },
  /** Item ids: the second currency, the coin of battle rooms, and those of season pass and activities. */
  get secondGoldID(): number {
    return SECOND_CURRENCY.item;
  },
  get bgbjgGoldID(): number {
    return BATTLE_CURRENCY.item;
  },
  get QSLItemID(): number {
    return 21;
  },
  get MonoPolyItemID(): number {
    return 25;
  },
  get MJLestivalItemID(): number {
    return 37;
  },
  /** The seat from which the table is seen. */
  get ownerSite(): number {
    if (this.mySite > -1) return this.mySite;
    return this.viewSite > -1 ? this.viewSite : 0;
  },
  /**
   * The record that links the player to a streamer. A record without a code changes nothing; null or undefined ends the
   * link.
   */
  get currExchangeData(): ExchangeRecord | null {
    return this._currExchangeData;
  },
  set currExchangeData(record: ExchangeRecord | null | undefined) {
    const hasNoCode = !!record && !record.exchange_code;
    if (hasNoCode) return;

    this.hasExchangeCode = !!record;
    this._currExchangeData = record ?? null;
    eventMananger.sendEvent(EventName.ExchangeData_Update, [this._currExchangeData]);
  },
};
