import { GameScence } from '../core/constants/GameScence.ts';
import { globalData } from '../core/state/GlobalData.ts';
import type { GameConfig, TableClient, TableData } from '../core/state/tableRecords.ts';
import { app } from '../engine/app.ts';
import { trackLoad } from '../engine/clock.ts';
import type { Node } from '../engine/Node.ts';
import { registerClass } from '../engine/registry.ts';
import type { WindowName } from '../ui/forms/Forms.ts';
import { UI_NAME } from '../ui/UI_NAME.ts';
import type { SeatTiles } from './board/Board.ts';
import type { Phrase } from './chat/phrases.ts';
import type { SeatMarks } from './client/mjDataBase.ts';
import type { Layout } from './protocol/layouts.ts';
import type { Seat } from './protocol/seats.ts';
import type { TableMessages } from './protocol/TableMessages.ts';
import type { MoveReaders } from './replay/moveReaders.ts';
import type { ReplayKind } from './replay/replayFile.ts';
import type { SeatPlace } from './screens/SeatPlace.ts';
import type { OwnFaces } from './tileFaces.ts';
import type { MarkName } from './tiles/looks.ts';

/**
 * What every game defines for its table. Data, client and voice are created again each time a player sits down.
 */
export interface Table {
  messages: TableMessages<any>;
  makeData(): TableData;
  makeClient(): TableClient;
  makeVoice(): object;
  /** Builds the scene of the table before its windows open. */
  fill(root: Node): void;
  /** Windows that replace common ones while the table is open: the common name, then the table's own. */
  replaces?: Partial<Record<WindowName, WindowName>>;
  /** The window with more details about a finished hand. */
  details?: WindowName;
  /** The text of the button that opens the details window; "详情" by default. */
  detailsName?: string;
  /** Windows that are shown next to the table during a hand. */
  sideWindows?: readonly WindowName[];
  /** Name of the table model that is always shown, whatever skins the players have equipped. */
  desk?(): string | undefined;
  /** Tile faces that the player has chosen instead of the game's. Called again when the settings change. */
  faces?(): OwnFaces;
  /**
   * Announcements, by operation code, for operations that aren't common ones or that are announced differently here.
   */
  calls?: Readonly<Record<number, Announcement | undefined>>;
  /**
   * Whether players who have too few double cards for a hand may watch an advertisement instead, in rooms that allow
   * it.
   */
  doublesForAdverts?: boolean;
  /**
   * Whether players with too few coins for any room keep the button for the next hand, which then offers them coins. At
   * other tables, they can only leave if no activity allows them to stay.
   */
  offersCoins?: boolean;
  /** Format of the game's recorded hands. It decides which fields follow the common ones. */
  replay?: ReplayKind;
  /** Reads recorded moves that contain other values than tiles. */
  moveReaders?: MoveReaders;
  /** The number of tiles in the game. Needed for replays, because recorded hands don't include how many are left. */
  tiles?: number | (() => number);
  /** Layout of the message with which the player answers an offer of moves, if it isn't the usual one. */
  answer?: Layout;
  /** Acknowledgements that contain the player's seat, as `siteId`. All others are empty. */
  seatAcks?: TableMessages<any>;
  /** The game whose rules the table's menu shows, if it isn't the table's own. */
  rulesGame?: number;
  /** Whether the game has no auto-play. */
  isWithoutTrustees?: boolean;
  /**
   * Whether the player's assistant appears to the left of the auto-play strip. Above it, she would cover the ranks of
   * the player's cards.
   */
  hasAssistantBesideStrip?: boolean;
  /**
   * Whether this is a card game or chess instead of mahjong. Also true for the card game that is played with mahjong
   * tiles.
   */
  isNotMahjong?: boolean;
  /**
   * Whether the game shows no table skins. At other tables, everybody may see the best skin that one of the players
   * has.
   */
  isWithoutCloth?: boolean;
  /** Whether a player's panel opens their full profile instead of the short one. */
  hasRecords?: boolean;
  /**
   * Whether players are only paid at the end of a hand. At other tables, a balance that changes earlier may include a
   * payment that hasn't been shown yet.
   */
  paysAfterHand?: boolean;
  /**
   * Positions of the players on the screen, by view. An entry with `at` replaces the usual position; all others only
   * change the fields that they contain.
   */
  places?: Readonly<Record<number, SeatPlace | Partial<Omit<SeatPlace, 'at'>> | undefined>>;
  /** Position of the button for the next hand in friend rooms, if it isn't above the player's tiles. */
  nextAt?: readonly [x: number, y: number];
  /** Position of narrow windows, which would cover the game if they opened in the middle. */
  asideAt?: readonly [x: number, y: number];
  /**
   * Height of the jackpot's icon, if it isn't directly below the player on the left, and its distance from the left edge
   * of the screen, if it isn't there.
   */
  jackpotAt?: { y: number; left?: number };
}

/**
 * Place of the jackpot's icon next to the player on the left, for games that show something else directly below that
 * player's panel.
 */
export const JACKPOT_BESIDE_PLAYER = { y: 188, left: 164 };

interface Announcement {
  /** Name of the picture that announces the player's move. */
  sign?: string;
  /** Whether the announcement is shown in the middle of the screen instead of at the player's seat. */
  isInMiddle?: boolean;
  /** Number of the audio clip in which the player's voice announces the move; 0 for none. */
  voice?: number;
  /** Set for a kong with a picture of its own, so that it is shown with lightning like any other kong. */
  isKong?: true;
  /** Set for an operation that lays tiles aside, like flowers, so that it is shown with lightning, too. */
  isAside?: true;
}

/** Returns how the current table announces an operation. Undefined if it does so in the common way. */
export const announcementOf = (operCode: number): Announcement | undefined =>
  globalData.getMjconfig()?.table?.calls?.[operCode];

/** Returns the tile faces that only the current table has. */
export function ownFaces(): OwnFaces | undefined {
  const config = globalData.getMjconfig?.();
  return config?.table?.faces?.() ?? config?.faces;
}

/** Returns the mark on wild tiles, which differs by region. By default, this is the mark of the current game. */
export const wildMarkOf = (gameId?: number): MarkName => globalData.getMjconfig?.(gameId)?.wildMark ?? 'lai';

/** A game that can be played. It is known from the start, but its code is only loaded when a player sits down. */
interface TableEntry {
  games: readonly number[];
  load(): Promise<{ default: Table }>;
  /** Whether the game has voices in the regional dialect or, if it is a card game, only chat phrases. */
  isfangyan?: boolean;
  /**
   * Tile faces that only this game has, or that look different here. The hall needs them as well, because it also shows
   * hands of this game.
   */
  faces?: OwnFaces;
  /** The mark on wild tiles, if it isn't "赖". The hall needs it as well. */
  wildMark?: MarkName;
  /** Whether the red dragon is always a skin tile (皮子, a special tile that gives a bonus). */
  isDragonSkin?: boolean;
  /** Whether the server sends the name of a winning hand separately, which is then announced with an animation. */
  isSettlement_Ani?: boolean;
  /** Whether hands can be replayed; true by default. */
  isreplay?: boolean;
}

declare module '../core/state/tableRecords.ts' {
  interface GameConfig extends Omit<TableEntry, 'games' | 'load'> {
    /** The game's table. Null until its code has been loaded. */
    table: Table | null;
  }

  /** Data of the open table that is read by the windows which all games share. */
  interface TableData {
    /** Whether the server is waiting for the player to start the next hand. */
    gold_can_ready?: boolean;
    currZhuangSite: Seat;
    /** Whether the table doesn't mark the banker. */
    hidesBanker?: boolean;
    /** Seats of the winners, in the order in which they won. */
    huSites: readonly Seat[];
    /** Phrases that can be sent with a tap: those for everybody, and those in the regional dialect. */
    chatDc: readonly [readonly Phrase[], readonly Phrase[]];
    seatMarks(seat: Seat): SeatMarks;
    /** The seat's tiles that are shown at the end of a hand. Card tables have none. */
    tilesOf(seat: Seat): SeatTiles | undefined;
  }
}

/** Games by scene. Several games can share a scene, which then loads all their tables. */
export const entriesByScene: Record<string, TableEntry[]> = {};

/** Loads the code of a table and makes it available to its games. */
async function loadTable({ games, load }: TableEntry): Promise<void> {
  const { default: table } = await trackLoad(load());
  for (const id of games) globalData.getMjconfig(id)!.table = table;
}

/** Registers games with their ids, and the scene in which they are played. */
export function registerTable(entry: TableEntry): void {
  for (const gameId of entry.games) {
    registerClass(`mjConfig_${gameId}`)(configClass(entry));
    registerScene(gameId, entry);
  }
}

/** Creates the class for the configuration of a table's games. `loadTable` sets `table` once its code has loaded. */
function configClass({ isfangyan, faces, wildMark, isDragonSkin, isSettlement_Ani, isreplay = true }: TableEntry) {
  return class implements GameConfig {
    table: Table | null = null;
    isfangyan = isfangyan;
    faces = faces;
    wildMark = wildMark;
    isDragonSkin = isDragonSkin;
    isSettlement_Ani = isSettlement_Ani;
    isreplay = isreplay;

    /** Makes the common window names open the table's own windows. */
    Overload(): void {
      Object.assign(UI_NAME, this.table?.replaces);
    }

    /** Undoes `Overload`, so that the common window names open the common windows again. */
    Reload(): void {
      for (const name of Object.keys(this.table?.replaces ?? {})) Object.assign(UI_NAME, { [name]: name });
    }
  };
}

function registerScene(gameId: number, entry: TableEntry): void {
  const scene = GameScence[gameId];
  if (!scene) throw new Error(`game ${gameId} has no scene`);

  entriesByScene[scene] ??= [];
  const entries = entriesByScene[scene];
  if (!entries.includes(entry)) entries.push(entry);

  // Replaces the scene that an earlier game has registered under the same name. It loads the tables of all its games.
  app.registerScene(scene, {
    prepare: async () => {
      await Promise.all(entries.map(loadTable));
    },
    fill: (root) => {
      globalData.getMjconfig(globalData.gameID)?.table?.fill(root);
      root.addComponent('GameEntrance');
    },
  });
}
