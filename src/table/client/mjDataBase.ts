import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { TownPushes } from '../../core/wire/hall/town.ts';
import type { Class } from '../../engine/registry.ts';
import type { BallsWon } from '../beasts/ballRules.ts';
import { type Board, emptyBoard, hasDeclared, mayDiscard, type SeatTiles, type Tile } from '../board/Board.ts';
import { type HandState, noMarks } from '../board/HandState.ts';
import { inOrder } from '../board/order.ts';
import { COMMON, DIALECT, type Phrase } from '../chat/phrases.ts';
import type { HandScores } from '../handResults.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { adviceOf, isWild, type MarkName } from '../tiles/looks.ts';
import { type Arrangement, ROW_PLACES } from '../tiles/places.ts';
import type { Motion } from '../tiles/TilePictures.ts';
import { automatic, type Option } from './offer.ts';
import type { TableRoom } from './roomOf.ts';

/** What a discard leaves the hand waiting for; `chuPai` 0 is the hand as it is. */
export type ReadyOption = MessageOf<typeof common, 210>['tingArr'][number];

/** A hand of the player that is celebrated before the settlement. */
export interface BigWin {
  huname: string;
  /** What it scored for, with blanks between. */
  extra_data: string;
}

/** What is seen beside a player while the hand is played. */
export interface SeatMarks {
  /** The name of a drawing: what he is bound by, or has given up. */
  sign?: string;
  /** Over his picture: as which one he has won. */
  won?: string;
  badges?: readonly Badge[];
  /** In red: the others should beware of him. */
  glows?: boolean;
  /** He takes no part any more. */
  isOut?: boolean;
}

/** A short word on a plate; a touch on it opens a window for that seat, where one is named. */
export interface Badge {
  words: string;
  /** Its drawing in place of the words, by the full name: 'item-ticket', 'tiles/mark-bao'. */
  art?: string;
  /** How many there are of it, on its drawing. */
  count?: number;
  color?: 'red' | 'jade' | 'sky' | 'violet' | 'bronze' | 'gold';
  opens?: string;
}

const STAYS = ['不坐', '坐庄'];
const RAISED = ['不拉', '拉1', '拉2', '拉3'];

/** Options that are chosen by a tile. */
const BY_TILE: readonly number[] = [Opt_Enum_MJ.OPT_CHU_PAI, Opt_Enum_MJ.OPT_BUHUA, Opt_Enum_MJ.OPT_TING];

export const PASSES_ON_WIN = '是否放弃胡牌';

export interface HelpedDraw {
  motion: Motion;
  sound: string;
}

/** What the table knows of the running hand. Fields of `perHand` begin anew with each; all others last with the table. */
class TableState {
  /** Wild from the deal on, where no tile is turned up for it. */
  readonly wild: readonly number[] = [];
  board: Board = emptyBoard();
  hand: HandState = noMarks();
  currJu = 0;
  maxJu = 0;
  currZhuangSite: Seat = -1;
  currTouzi: number[] = [];
  /** Stays set for the settlement, which comes after the hand. */
  currSuanfen13009: HandScores | null = null;
  currSuanfen302: MessageOf<typeof common, 302> | null = null;
  /** How tiles come that were drawn with some help, by what the message says of it. */
  readonly helpedDraws: Readonly<Record<number, HelpedDraw | undefined>> = {};
  /** What is played for, where the room has no row of its own. */
  readonly room: TableRoom | null = null;
  /** Where it has one, the column that says what is played for. */
  readonly stakeColumn: 'golddeposit' | 'roomticket' = 'golddeposit';
  /** Details of the friends room. */
  bfdata: any = null;
  /** Seconds for a move, when above 0, in place of the usual ones. */
  readonly thinkTime: number = -1;
  /** After a move the clock begins so many seconds lower. */
  readonly lessAfterMove: number = 0;
  /** The same for the question that comes next: who comes back has only what is left. */
  currThinkTime = this.thinkTime;

  /** Begins a hand for so many players. */
  init(seats = this.board.seats.length): void {
    this.board = { ...emptyBoard(seats), wild: [...this.wild] };
    this.hand = noMarks();
    this.currThinkTime = this.thinkTime;
  }

  /** The seconds for a question; the next one has all of them again. */
  takeThinkTime(): number {
    const seconds = globalData.trusteeshipTime();
    this.currThinkTime = this.thinkTime;
    return seconds;
  }
}

/** Adds fields to a table's data, which get these values again with each hand. */
export function perHand<Fields extends object, Base extends Class<TableState>>(fields: Fields, base: Base) {
  return class extends base {
    constructor(...args: any[]) {
      super(...args);
      Object.assign(this, structuredClone(fields));
    }

    override init(seats?: number): void {
      super.init(seats);
      Object.assign(this, structuredClone(fields));
    }
  } as Base & Class<Fields>;
}

/** The data of the plain table, which all others extend. */
export class mjDataBase
  extends perHand(
    {
      /** Who has won, in that order. */
      huSites: [] as Seat[],
      /** It is decided, or all hands lie open: nobody waits for a tile any more. */
      isOver: false,
      /** All hands lie open: coins that the hall tells only now need not wait for that. */
      areHandsOpen: false,
      /** The hands of all winners were laid open by themselves, before the others. */
      hasShownWins: false,
      /** The table plays for the player. */
      trusteeshipState: false,
      trusteeshipArr: [] as { status: number; num: number }[],
      /** The player waits for one tile. */
      isTing: false,
      /** What the hand waits for, by discard. */
      tingArr: new Map<number, ReadyOption>(),
      /** What it waits for as it is. */
      canHuArr: null as ReadyOption | null,
      /** For which tiles the player was last told that he waits. */
      cantingData: '',
      /** How far everybody has raised the stake before the deal; the banker, whether he stays. */
      raises: [] as number[],
      /** Players without coins, who may still get some. */
      is_GoldFlyArr: [] as number[],
      /** The player himself is one of them. */
      is_GoldFly: false,
      /** The desk waits for the player to go on. */
      gold_can_ready: false,
      /** What insurance has given back of the hand. */
      baoPeiInfo: null as { add_prop_num: number } | null,
      /** What keeps players from harm: see `playerBadges`. */
      bells: [] as number[],
      revivals: [] as number[],
      dahuData: null as BigWin | null,
      fapai_ing: false,
      /** What the hand has brought towards a divine-beast room. */
      ballrecordData: null as BallsWon | null,
      start_ball_num: 0,
      start_currgod_active: false,
    },
    TableState,
  )
  implements Arrangement
{
  /** What can be said with a tap: for everybody, and in the dialect of the region. */
  chatDc: readonly [Phrase[], Phrase[]] = [COMMON, DIALECT];
  /** The player is asked before he discards a wild tile. */
  hava_dachulztip = true;
  dachulztipstr = '混牌打出后本局将无法胡牌,是否确定打出？';
  /** With more waiting tiles the list only says "any". Who passes on a win is asked once more, unless it says no. */
  gameConfig: { JianziHu: string; Tingcount: number; isguoHuTip?: boolean } = { JianziHu: '混 吊', Tingcount: 30 };

  /** What was won for the town at last: so many of a kind of thing. */
  townRewardData: TownPushes[34702] | null = null;

  /** Names of the hands that are celebrated. */
  bigHuType: ReadonlySet<string> = new Set();

  /** What the parts of a score are called, in their order. */
  partNames: readonly string[] = ['胡分', '杠分', '铲分'];

  /** After a win the others play on. */
  get playsOn(): boolean {
    return false;
  }

  // ---- how the table looks

  /** The wall stands on the table until a tile of it is turned up. */
  readonly havePaiShan: boolean = false;

  readonly rowPlaces: Arrangement['rowPlaces'] = ROW_PLACES;

  sorted({ hand, missing }: SeatTiles): Tile[] {
    return inOrder(hand, this.board.wild, missing);
  }

  /** Where the banker only begins, he wears no mark. */
  readonly hidesBanker: boolean = false;

  /** What the region calls a wild tile. */
  readonly wildMark: MarkName = 'lai';

  /** What a tile wears on its face. Those of the player's own hand also tell him what to discard. */
  markOf(tile: Tile, isOwn = false): MarkName | null {
    if (isWild(tile, this.board.wild)) return this.wildMark;
    return isOwn && this.mayChoose ? adviceOf(tile, this.hand) : null;
  }

  /** What stands out: tiles like the one that the player touches, and in his hand those with which he can claim one. */
  isLit({ value }: Tile, isOwn: boolean): boolean {
    return value === (isOwn ? this.hand.claiming : this.hand.lit);
  }

  /** Who has won, is bound, or has just discarded has nothing to choose. */
  private get mayChoose(): boolean {
    const { mySite } = globalData;
    const own = this.board.seats[mySite];
    const isWaiting = !!own && !mayDiscard(own);
    return !isWaiting && !this.hand.canWin && !this.huSites.includes(mySite) && !this.locked(mySite);
  }

  /** The value whose face a tile shows: others than its own are among the `faces` of the game. */
  faceOf({ value }: Tile): number {
    return value;
  }

  /** Seconds from a payment on until it is seen that somebody can't go on, and he is offered coins. */
  readonly brokeAfter: number = 2.2;

  /** What coins that change hands mean beside their sums: told on arrival, as they may be seen much later. */
  hearPayment(_scores: HandScores): void {}

  /** Who plays for coins can't overlook that his hand can win. */
  get showsWin(): boolean {
    return this.hand.canWin && globalData.isForCoins();
  }

  /** What lies before a player; nothing at tables without tiles. */
  tilesOf(seat: Seat): SeatTiles | undefined {
    return this.board.seats[seat];
  }

  /**
   * Raises lie open at the same moment: -1 is somebody who has not chosen yet. He sees by then whether the banker stays.
   */
  seatMarks(seat: Seat): SeatMarks {
    const isBanker = seat === this.currZhuangSite;
    const raise = isBanker || !this.raises.includes(-1) ? this.raises[seat] : undefined;
    const words = (isBanker ? STAYS : RAISED)[raise ?? -1];
    return words ? { badges: [{ words, color: raise ? 'jade' : 'red' }] } : {};
  }

  /** What the server has said at the end of a seat's hand. */
  scoreOf(seat: Seat) {
    return this.currSuanfen302?.scoreArr.find(({ pSite }) => pSite === seat);
  }

  /** What the settlement says of a seat: words apart by blanks, and behind a colon what they are worth together. */
  resultWords(seat: Seat): string | undefined {
    const words = this.scoreOf(seat)?.strContent;
    const isDrawn = !!this.currSuanfen302 && !this.huSites.length;
    return !words && isDrawn && seat === globalData.mySite ? '黄庄' : words;
  }

  /** Names of drawings that stand behind the kinds of a seat's hand, in the settlement and the details. */
  resultMarks(_seat: Seat): readonly string[] {
    return [];
  }

  /** What stands above a button, such as what a win is worth. */
  noteOf(_option: Option): string | undefined {
    return undefined;
  }

  // ---- what the player does

  /** What a touched tile answers, of all that is offered; null leaves the question open. */
  choose(tile: Tile, options: readonly Option[]): Option | null | Promise<Option | null> {
    const { selecting } = this.hand;
    const codes = selecting ? [selecting.code] : BY_TILE;
    // Where the same tile may go in two ways, the later one counts.
    return (
      options.findLast(({ operCode, paiArr }) => codes.includes(operCode) && paiArr[0]?.paiVal === tile.value) ?? null
    );
  }

  /** The move that is seen as soon as the player has answered. */
  moveOf(answer: Option): Option {
    return answer;
  }

  /** What the player is asked before a touched tile is played: with it a win would be lost, now or later. */
  doubtAbout(tile: Tile): string | undefined {
    if (this.hand.canWin) return PASSES_ON_WIN;
    return this.hava_dachulztip && isWild(tile, this.board.wild) ? this.dachulztipstr : undefined;
  }

  /** The tiles that are picked together after a touch on one more, or on one of them. */
  pick(tile: Tile, picks: readonly Tile[]): Tile[] {
    return picks.includes(tile) ? picks.filter((other) => other !== tile) : [...picks, tile];
  }

  /** The first touch only raises a tile. */
  get playsAtSecondTouch(): boolean {
    return !!settingHelper.chupai_click || !!this.hand.selecting;
  }

  /** What a discard would wait for is listed as soon as its tile is touched. */
  get listsWaits(): boolean {
    return this.playsAtSecondTouch;
  }

  /** The discard that the server would choose is marked for everybody, and not only by an assistant. */
  readonly recommends: boolean = false;

  /** The time is only shown: at its end the server plays, and the table says nothing. */
  readonly isServerTimed: boolean = false;

  /** For how long a drawn tile is seen before the table plays it. */
  secondsSeen(_choice: Option): number {
    return 0.5;
  }

  /** What is answered without the player, as soon as he has seen it. */
  autoAnswer(options: readonly Option[]): Option | undefined {
    return this.trusteeshipState ? automatic(options) : options.find(({ flgAuto }) => flgAuto === 1);
  }

  /** Bound until he wins: only what was just drawn may be discarded. */
  locked(seat: Seat): boolean {
    const tiles = this.board.seats[seat];
    return !!tiles && hasDeclared(tiles) && !this.huSites.includes(seat);
  }

  /** Whether the player can't touch a tile of his hand. */
  isBarred(tile: Tile): boolean {
    const { mySite } = globalData;
    const { allowed } = this.hand;
    if (allowed && !allowed.includes(tile.value)) return true;
    return this.locked(mySite) && !this.board.seats[mySite]?.drawn.includes(tile);
  }
}
