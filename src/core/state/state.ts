import { app } from '../../engine/app.ts';
import { D } from '../config/D.ts';
import type { ABTESTTYPE } from '../constants/ABTESTTYPE.ts';
import { GAME_ID } from '../constants/GAME_ID.ts';
import { GAME_TYPE } from '../constants/GAME_TYPE.ts';
import { guideIDByName } from '../constants/guideIDByName.ts';
import { SCENE_TYPE } from '../constants/SCENE_TYPE.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import { serverTime } from '../tools/serverTime.ts';
import type { MatchRecord } from '../wire/matchTypes.ts';
import { BfStatus } from './BfStatus.ts';
import { DeskState } from './DeskState.ts';
import type { DeskPlayer, ExchangeRecord, GameConfig, RoomToEnter, TableClient, TableData } from './tableRecords.ts';

declare module '../config/D.ts' {
  interface Tables {
    Client_Config: ClientConfigRow;
  }
}

/** Single settings of the client, by number. */
export interface ClientConfigRow {
  globalInt32?: number;
  globalString?: string;
  globalArry?: number[];
}

/**
 * The session and the table being played. Everybody reads it; login, network, rooms and tables write their fields.
 * Times are in milliseconds unless said otherwise. `globalData` is this record with its operations.
 */
export const state = {
  // ---- session and network

  myUid: 0,
  /** The socket login is complete. */
  loginState: false,
  /** The socket is connected. */
  netState: false,
  /** As the native shell reports it; 0 without a network. */
  netType: -1,
  /** Half the way there and back of the last keepalive; 640 after a disconnect. */
  netDelayTime: 46,
  isInBackground: false,
  /** Server time; 0 in the foreground. */
  startInBackgroundTime: 0,
  /** When the account was made. */
  register_time: 0,
  isFirstLogin: false,
  isFirstLogin_day: false,
  /** The lobby still has to guide a new player. */
  isFirstGuide: false,
  /** The making of the account was reported to the advertiser. */
  isSendCreateMessgae: false,
  /** The account comes from an older platform. */
  isMergeUser: false,
  /** State of the identity check. */
  card_RealName: 1,
  card_ID: '',
  card_Name: '',
  /** The login screen is showing. */
  inLoginMain: false,
  /** What the native shell told at start. */
  START_INFO: {} as Record<string, any>,
  /** Where the player is. */
  ip_info: { province: '', city: '', area: '' },
  /** How often the bundle "game" was loaded. */
  packLoaded: 0,
  isLoadGameScence: false,
  /** A/B test: character, and group by `ABTESTTYPE` (0 outside the group's time). */
  char_id: undefined as number | undefined,
  group_id: undefined as Record<ABTESTTYPE, number> | undefined,
  group_data: { char_id: 0, group_list: [] as any[] },
  /** Dan season. */
  curSeason: 0,
  currActivtyScene: SCENE_TYPE.TYPE_0 as SCENE_TYPE,
  /** Rewards then have a popup of their own. */
  isSummonOpened: false,
  exchangeCodeActived: false,
  hasExchangeCode: false,
  _currExchangeData: null as ExchangeRecord | null,
  /** Opens the coin-room lobby on the next return to the hall. */
  enterGoldMainParms: null as any,
  /** End of unlimited stamina in the make-ten game, in seconds. */
  maxInfiniteExpire: 0,
  /** In a game of its own scene, outside the flow of tables. */
  isInThirdGame: false,
  c10_GameDesk: null as any,
  /** Rules of the running puzzle. */
  game_tools: null as any,

  // ---- table

  gameID: GAME_ID.majiang_none as number,
  gameClient: undefined as TableClient | undefined,
  gameData: undefined as TableData | undefined,
  /** For tables that need one more object. */
  _gameJssk: undefined as any,
  /** Decoder of the table's messages. */
  gameCurrMsg: undefined as any,
  gameSound: undefined as any,
  gameType: GAME_TYPE.NET_GAME as GAME_TYPE,
  /** The scripted tutorial runs, and what it teaches. */
  isguide: false,
  guideType: guideIDByName.PENG as guideIDByName,
  entergame: undefined as RoomToEnter | undefined,
  deskID: 0,
  deskPlayers: [] as DeskPlayer[],
  /** The ids under which players appear at a mixed desk, with their own. */
  mixDeskPlayers: {} as Record<number, number>,
  /** Seats. */
  pNumMax: 4,
  /** Own seat, or -1. */
  mySite: -1,
  /** Seat from which a spectator watches. */
  viewSite: 0,
  /** Coin room. */
  goldSiteID: 0,
  /** Shown in place of `goldSiteID` when above 0. */
  goldShowSiteID: 0,
  /** Chosen in the coin-room lobby. */
  selectedGameID: 0,
  selectedLevel: 0,
  selectedRuleID: 0,
  /** Base score. */
  difen: 100,
  /** The friends room that the player is in, or 0. */
  bfID: 0,
  bfStatus: BfStatus.none as BfStatus,
  deskStateType: DeskState.none as DeskState,
  /** Tournament; above 0 while in one. */
  matchID: 0,
  CurMatchConfig: null as MatchRecord | null,
  templateID: 0,
  round_infos: [] as any[] | null,
  /** Round of the tournament, from 1. */
  cur_lunci: 1,
  IsReplaying: false,
  isReplayPause: false,
  /** The player wants the popup of recommended hands. */
  dbxlTJpaiPop: true,
  _12xzTJpaiPop: true,
  /** Pictures of the special tiles of the zodiac table, by tile value. */
  // biome-ignore format: one line for each kind
  _12xzspecialPaivalMap: {
    56: '128', 57: '131', 58: '120', 59: '123', 60: '126', 61: '129',
    62: '121', 63: '125', 64: '127', 65: '130', 66: '122', 67: '124',
    81: '132', 82: '133', 83: '134',
  } as Record<number, string>,
  /** Account level and experience at the first and the last hand of a stay in coin rooms; -1 before. */
  gold_profit_initLevel: -1,
  gold_profit_initExp: -1,
  gold_profit_nowLevel: -1,
  gold_profit_nowExp: -1,
  gold_profit_recordList: [] as any[],
  gold_profit_propList: [] as any[],
  /** Configurations of games by game id, as they were asked for. */
  mjconfigall: [] as GameConfig[],
  /** Packages for iOS up to this version show these desks without animation. */
  ios_not_skeleton_Code: 2002,
  skeleton_desk: ['desk_Node_jijia', 'desk_Node_lovelyroom'],

  // ---- derived

  /** Server time minus local time. */
  get deltatime(): number {
    return serverTime.offset;
  },
  get drWidth(): number {
    return app.design.width;
  },
  get drHeight(): number {
    return app.design.height;
  },
  /** Stored amounts of `secondGoldID` times this are what players see. */
  get ratio(): number {
    return clientNumber(11) || 1;
  },
  /** Item ids: the second currency, the coin of battle rooms, and those of season pass and activities. */
  get secondGoldID(): number {
    return clientNumber(12) || 16;
  },
  get bgbjgGoldID(): number {
    return clientNumber(36) || 36;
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
  /** The seat that the table is seen from. */
  get ownerSite(): number {
    return [this.mySite, this.viewSite].find((site) => site > -1) ?? 0;
  },
  /** Ties the player to a streamer. A record without a code changes nothing; none at all ends the tie. */
  get currExchangeData(): ExchangeRecord | null {
    return this._currExchangeData;
  },
  set currExchangeData(record: ExchangeRecord | null | undefined) {
    if (record && !record.exchange_code) return;
    this.hasExchangeCode = !!record;
    this._currExchangeData = record ?? null;
    eventMananger.sendEvent(EventName.ExchangeData_Update, [this._currExchangeData]);
  },
};

function clientNumber(id: number): number | undefined {
  return D.Client_Config[id]?.globalInt32;
}
