import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { BallsWon } from '../../core/wire/hall/beastRooms.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import type { FriendsRoom } from '../../core/wire/hall/friendsRooms.ts';
import type { HallContent } from '../../core/wire/hallMessages.ts';
import type { Class } from '../../engine/registry.ts';
import type { WindowsOf } from '../../ui/forms/Forms.ts';
import { type Board, emptyBoard, hasDeclared, mayDiscard, type SeatTiles, type Tile } from '../board/Board.ts';
import { emptyHandState, type HandState } from '../board/HandState.ts';
import { sortHand } from '../board/order.ts';
import { COMMON_PHRASES, DIALECT_PHRASES, type Phrase } from '../chat/phrases.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import { parseResultWords, type ResultWords } from '../protocol/resultWords.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { wildMarkOf } from '../table.ts';
import { adviceOf, isWild, type MarkName } from '../tiles/looks.ts';
import { type Arrangement, ROW_PLACES } from '../tiles/places.ts';
import type { Motion } from '../tiles/TilePictures.ts';
import { autoPlayOption, type Option } from './offer.ts';
import type { TableRoom } from './roomOf.ts';

/**
 * The tiles that would complete the hand after the discard `chuPai`. If `chuPai` is 0, they would complete it without a
 * discard.
 */
export type ReadyOption = MessageOf<typeof common.OPT_TINGDATA>['tingArr'][number];

/** A hand that the player has won with, and that is celebrated before the settlement. */
export interface BigWin {
  huname: string;
  /** What the hand scored for, such as its patterns, separated by spaces. */
  extra_data: string;
}

/** What is shown next to a player during the hand. */
export interface SeatMarks {
  /** Name of the picture that shows what the player has declared or given up. */
  sign?: string;
  /** Shown above the portrait: the player's place among the winners. */
  won?: string;
  badges?: readonly Badge[];
  /** Whether to show a red glow that warns the other players. */
  glows?: boolean;
  /** Whether the player no longer takes part in the hand. */
  isOut?: boolean;
}

/**
 * A short text on a plate next to a player. If `opens` names a window, a tap on the badge opens that window for the
 * player's seat.
 */
export interface Badge {
  words: string;
  /** Full name of a picture shown instead of the text: 'item-ticket', 'tiles/mark-bao'. */
  art?: string;
  /** Number shown on the picture. */
  count?: number;
  color?: 'red' | 'jade' | 'sky' | 'violet' | 'bronze' | 'gold';
  /** A window about the player, which a tap opens. */
  opens?: WindowsOf<{ show(site: Seat): void }>;
}

const BANKER_RAISES = ['不坐', '坐庄'];
const PLAYER_RAISES = ['不拉', '拉1', '拉2', '拉3'];

/** Options that are chosen by touching a tile. */
const TILE_OPTION_CODES: readonly number[] = [Opt_Enum_MJ.OPT_CHU_PAI, Opt_Enum_MJ.OPT_BUHUA, Opt_Enum_MJ.OPT_TING];

export const PASS_WIN_QUESTION = '是否放弃胡牌';

export interface HelpedDraw {
  motion: Motion;
  sound: string;
}

/** The table's data about the running hand. Fields of `withPerHandFields` are reset for each hand. */
class TableState {
  /** Tiles that are wild right from the deal, in games where no tile is turned up to determine them. */
  readonly wild: readonly number[] = [];
  board: Board = emptyBoard();
  hand: HandState = emptyHandState();
  currJu = 0;
  maxJu = 0;
  currZhuangSite: Seat = -1;
  currTouzi: number[] = [];
  /** The last payment of the hand, kept until the hands are laid down. */
  currSuanfen13009: HandScores | null = null;
  currSuanfen302: MessageOf<typeof common.PIAOFEN> | null = null;
  /**
   * Animation and sound for tiles that were drawn with some help, such as a card that the player has used, by the value
   * of `showAni` in the message.
   */
  readonly helpedDraws: Readonly<Record<number, HelpedDraw | undefined>> = {};
  /** Name, stake and payout cap of the room, if it has no row of its own in the configuration. */
  readonly room: TableRoom | null = null;
  /** The column of the room's configuration row that contains the stake, if there is such a row. */
  readonly stakeColumn: 'golddeposit' | 'roomticket' = 'golddeposit';
  /** Details of the friend room. */
  get bfdata(): FriendsRoom | null {
    return globalData.bfData;
  }

  /** Time for a move, in seconds. Replaces the usual time if above 0. */
  readonly thinkTime: number = -1;
  /** How many seconds fewer than usual the countdown shows after a discard or a claim. */
  readonly lessAfterMove: number = 0;
  /**
   * Like `thinkTime`, but for the next question only. For example, a player who reconnects has only the remaining time.
   */
  currThinkTime = this.thinkTime;

  /** Starts a hand for this many players. */
  init(seats = this.board.seats.length): void {
    this.board = { ...emptyBoard(seats), wild: [...this.wild] };
    this.hand = emptyHandState();
    this.currThinkTime = this.thinkTime;
  }

  /** Returns how many seconds the player has for a question. The next question gets the full time again. */
  takeThinkTime(): number {
    const seconds = globalData.trusteeshipTime();
    this.currThinkTime = this.thinkTime;
    return seconds;
  }
}

/**
 * Returns a class like `base` with additional fields. They have the values in `fields` at first, and again whenever
 * `init` begins a new hand.
 */
export function withPerHandFields<Fields extends object, Base extends Class<TableState>>(fields: Fields, base: Base) {
  // Copies the values, because the lists in `fields` must stay empty for the next hand.
  const resetFields = (data: object) => Object.assign(data, structuredClone(fields));

  return class extends base {
    constructor(...args: any[]) {
      super(...args);
      resetFields(this);
    }

    override init(seats?: number): void {
      super.init(seats);
      resetFields(this);
    }
  } as Base & Class<Fields>;
}

/** The data of the plain mahjong table, which other mahjong tables extend. */
export class mjDataBase
  extends withPerHandFields(
    {
      /**
       * Seats of the winners, in the order in which they won. In games where winners play on, a seat may appear several
       * times.
       */
      huSites: [] as Seat[],
      /** Whether the hand is decided or all hands lie open, so that nobody waits for a tile any more. */
      isOver: false,
      /** Whether all hands lie open. The hand's last payment isn't shown before that. */
      areHandsOpen: false,
      /** Whether the wins have been shown before all hands are laid down. */
      hasShownWins: false,
      /** Whether auto-play is on. */
      trusteeshipState: false,
      trusteeshipArr: [] as { status: number; num: number }[],
      /** Whether the player's hand needs only one more tile to win, or will after the right discard. */
      isTing: false,
      /** The tiles that the hand would wait for after each possible discard, by the value of the discard. */
      tingArr: new Map<number, ReadyOption>(),
      /** The tiles that would complete the player's hand at the moment, without another discard. */
      canHuArr: null as ReadyOption | null,
      /** The tiles that the player was last told they are waiting for. */
      cantingData: '',
      /**
       * How much each player has raised the stake before the deal, from 0 to 3, or -1 while they are choosing. For the
       * banker, 1 if they have raised the stake (坐庄) and 0 if not.
       */
      raises: [] as number[],
      /** Ids of the players who have run out of coins but may still buy some. */
      is_GoldFlyArr: [] as number[],
      /** Seats of the players who have run out of coins and take no part in the rest of the hand. */
      sitesOut: [] as Seat[],
      /**
       * Whether the player no longer takes part in the current hand, because they have run out of coins or have already
       * won.
       */
      is_GoldFly: false,
      /** Whether the desk is waiting for the player to say that they are ready for the next hand. */
      gold_can_ready: false,
      /** Coins that insurance has given back to the player after a lost hand. */
      baoPeiInfo: null as { add_prop_num: number } | null,
      /**
       * The number of protective items by seat: bells prevent a loss, and revive coins let players without coins stay
       * in the game.
       */
      bells: [] as number[],
      revivals: [] as number[],
      dahuData: null as BigWin | null,
      /** Whether the deal, an exchange of tiles or the wild tiles are being shown. The player can't move any tile then. */
      fapai_ing: false,
      /** Balls (key items that open a special room) that the player has won with this hand. */
      ballrecordData: null as BallsWon | null,
      start_ball_num: 0,
      start_currgod_active: false,
    },
    TableState,
  )
  implements Arrangement
{
  /** Phrases that can be sent with a tap: those for everybody, and those in the regional dialect. */
  chatDc: readonly [Phrase[], Phrase[]] = [COMMON_PHRASES, DIALECT_PHRASES];
  /** Whether the player has to confirm discarding a wild tile. */
  hava_dachulztip = true;
  dachulztipstr = '混牌打出后本局将无法胡牌,是否确定打出？';
  /**
   * If more than `Tingcount` tiles would complete the hand, the text `JianziHu` is shown instead of listing them. If
   * `isguoHuTip` is false, passing on a win never has to be confirmed.
   */
  gameConfig: { JianziHu: string; Tingcount: number; isguoHuTip?: boolean } = { JianziHu: '混 吊', Tingcount: 30 };

  /** The items that the player has last won at a table for their town, a building game, and how many. */
  townRewardData: HallContent<'townItemWon'> | null = null;

  /** Names of the patterns that are celebrated when a player wins with them. */
  bigHuType: ReadonlySet<string> = new Set();

  /** Names of the parts of a score, in their order. */
  partNames: readonly string[] = ['胡分', '杠分', '铲分'];

  /** Whether the other players play on after a win. */
  get playsOn(): boolean {
    return false;
  }

  /** Whether the coins for a win are only paid once all hands have been laid down. */
  get paysAfterReveal(): boolean {
    return false;
  }

  /** Whether the camera moves closer to the hand of a single winner when all hands are laid down. */
  get movesCameraToWinner(): boolean {
    return !globalData.isAmongFriends();
  }

  // ---- how the table looks

  /** Whether the wall stays on the table until one of its tiles is turned up. */
  readonly havePaiShan: boolean = false;

  readonly rowPlaces: Arrangement['rowPlaces'] = ROW_PLACES;

  sortTiles({ hand, givenUpSuit }: SeatTiles): Tile[] {
    return sortHand(hand, this.board.wild, givenUpSuit);
  }

  /** Whether the banker has no mark, because being the banker only means moving first. */
  readonly hidesBanker: boolean = false;

  /** The mark on wild tiles, which depends on the region. */
  get wildMark(): MarkName {
    return wildMarkOf();
  }

  /** The mark on a tile's face. In the player's own hand, it may also be advice about what to discard. */
  markOf(tile: Tile, isOwn = false): MarkName | null {
    if (isWild(tile, this.board.wild)) return this.wildMark;
    return this.adviceMarkOf(tile, isOwn);
  }

  /** The mark that recommends discarding a tile. Only tiles in the player's own hand can have one. */
  protected adviceMarkOf(tile: Tile, isOwn: boolean): MarkName | null {
    return isOwn && this.canChoose ? adviceOf(tile, this.hand) : null;
  }

  /** The mark that stays visible next to other marks, for example because it shows what a tile is worth. */
  worthMarkOf(_tile: Tile, _isOwn: boolean): MarkName | null {
    return null;
  }

  /**
   * Whether a tile is highlighted: in the player's own hand, because it can be used to claim a discard; elsewhere,
   * because it equals the tile that the player touches or has just drawn.
   */
  isLit({ value }: Tile, isOwn: boolean): boolean {
    return value === (isOwn ? this.hand.claimableValue : this.hand.highlightedValue);
  }

  /** Whether tiles on the table that equal the one the player has just drawn are highlighted. */
  readonly highlightsDraws: boolean = true;

  /**
   * Whether advice about discards is shown. False if the hand is over, or if the player can win now, has won, has
   * declared, or isn't about to discard.
   */
  protected get canChoose(): boolean {
    const { mySite } = globalData;
    const hasWon = this.huSites.includes(mySite);
    // A player who selects the discard for a declaration has chosen not to win now, and needs the advice.
    const isWinExpected = this.hand.canWin && !this.hand.selecting;
    if (this.isOver || isWinExpected || hasWon || this.isHandFixed(mySite)) return false;

    const ownSeat = this.board.seats[mySite];
    return !ownSeat || mayDiscard(ownSeat);
  }

  /** Returns the value whose face the tile shows. If it isn't the tile's own value, it is one of the game's `faces`. */
  faceOf({ value }: Tile): number {
    return value;
  }

  /**
   * How long after a payment the table reacts to a player who has run out of coins, in seconds. That player is then
   * offered coins to buy, and the other players see a countdown.
   */
  readonly brokeDelay: number = 2.2;

  /**
   * Updates data that a payment changes in addition to the players' coins, such as special cards that were used. Called
   * when the payment arrives, because it may be shown much later.
   */
  onPayment(_scores: HandScores): void {}

  /** Whether to highlight that the hand can win, because players for coins must not overlook it. */
  get highlightsWin(): boolean {
    return this.hand.canWin && globalData.isForCoins();
  }

  /** The tiles with small flames. In some games, these mark hands that were revealed while they are still played. */
  get burningTiles(): readonly Tile[] {
    return [];
  }

  /** The tiles in front of a player; undefined at tables without tiles. */
  tilesOf(seat: Seat): SeatTiles | undefined {
    return this.board.seats[seat];
  }

  /** Returns what is shown next to a player during the hand: here, how far they have raised the stake. */
  seatMarks(seat: Seat): SeatMarks {
    const raise = this.raises[seat];
    if (raise === undefined) return {};

    // The banker's raise is shown at once, and those of the other players when nobody is still choosing.
    const isBanker = seat === this.currZhuangSite;
    const haveAllChosen = !this.raises.includes(-1);
    const isRevealed = isBanker || haveAllChosen;
    if (!isRevealed) return {};

    const words = isBanker ? BANKER_RAISES[raise] : PLAYER_RAISES[raise];
    if (!words) return {};

    const hasRaised = raise > 0;
    return { badges: [{ words, color: hasRaised ? 'jade' : 'red' }] };
  }

  /** The result that the server has sent for a seat at the end of the hand. */
  scoreOf(seat: Seat) {
    return this.currSuanfen302?.scoreArr.find(({ pSite }) => pSite === seat);
  }

  /** What the server has sent about a seat's hand. */
  sentWords(seat: Seat): ResultWords {
    return parseResultWords(this.scoreOf(seat)?.strContent);
  }

  /** What the settlement says about a seat's hand. */
  resultWords(seat: Seat): ResultWords {
    const words = this.sentWords(seat);
    // If no seat has patterns, nobody has won, and the player's own seat says that the hand was drawn.
    const results = this.currSuanfen302?.scoreArr;
    const isDrawn = !!results && !results.some(({ strContent }) => parseResultWords(strContent).patterns.length);
    return isDrawn && seat === globalData.mySite ? { ...words, patterns: ['黄庄'] } : words;
  }

  /** Names of the pictures shown after the patterns of a seat's hand, in the settlement and in the details. */
  resultMarks(_seat: Seat): readonly string[] {
    return [];
  }

  /** Text above a button, such as the value of a win. */
  buttonNoteOf(_option: Option): string | undefined {
    return undefined;
  }

  // ---- the player's moves

  /** Returns the option that the player chooses by touching this tile. Null leaves the question open. */
  choose(tile: Tile, options: readonly Option[]): Option | null | Promise<Option | null> {
    // If the player is choosing tiles for one operation, only the options for that operation count.
    const { selecting: selection } = this.hand;
    const codes = selection ? [selection.code] : TILE_OPTION_CODES;
    const optionsForTile = options.filter(
      ({ operCode, paiArr }) => codes.includes(operCode) && paiArr[0]?.paiVal === tile.value,
    );

    // If a tile can be used for two options, the last one in the list counts.
    return optionsForTile.at(-1) ?? null;
  }

  /** The move that is shown as soon as the player has answered. */
  moveOf(answer: Option): Option {
    return answer;
  }

  /**
   * Returns the question that the player is asked before a touched tile is played, if playing it would lose a win now
   * or later.
   */
  discardWarning(tile: Tile): string | undefined {
    const warnings: string[] = [];
    if (this.hand.canWin) warnings.push(PASS_WIN_QUESTION);
    if (this.hava_dachulztip && isWild(tile, this.board.wild)) warnings.push(this.dachulztipstr);
    return warnings.join('\n') || undefined;
  }

  /** Returns the picked tiles after a touch, which adds a tile or puts back one that was already picked. */
  pick(tile: Tile, picks: readonly Tile[]): Tile[] {
    return picks.includes(tile) ? picks.filter((other) => other !== tile) : [...picks, tile];
  }

  /** Whether the first touch only raises a tile. */
  get playsAtSecondTouch(): boolean {
    return !!settingHelper.chupai_click || !!this.hand.selecting;
  }

  /** Whether touching a tile already lists the tiles that the hand would wait for after discarding it. */
  get showsWaitsOnTouch(): boolean {
    return this.playsAtSecondTouch;
  }

  /**
   * Whether the discard that the server recommends is marked even without the help of an assistant (a helper
   * character). Friend rooms ignore this.
   */
  readonly showsAdvice: boolean = false;

  /**
   * Whether the countdown is only displayed. The server then plays when the time is up, and the client sends nothing.
   */
  readonly isServerTimed: boolean = false;

  /** How long a drawn tile is shown before it is played automatically, in seconds. */
  autoPlayDelay(_choice: Option): number {
    return 0.5;
  }

  /** The option that is chosen automatically, as soon as the player has seen it. */
  autoAnswer(options: readonly Option[]): Option | undefined {
    return this.trusteeshipState ? autoPlayOption(options) : options.find(({ flgAuto }) => flgAuto === 1);
  }

  /**
   * Whether a player has to discard what they draw, because they have made a declaration. After a win, this no longer
   * applies.
   */
  isHandFixed(seat: Seat): boolean {
    const tiles = this.board.seats[seat];
    return !!tiles && hasDeclared(tiles) && !this.huSites.includes(seat);
  }

  /** Whether the player can't choose this tile of their hand. */
  isBarred(tile: Tile): boolean {
    const { allowed } = this.hand;
    const isAllowed = !allowed || allowed.includes(tile.value);
    if (!isAllowed) return true;

    // After a declaration, the player can only discard the tile that they have just drawn.
    const { mySite } = globalData;
    return this.isHandFixed(mySite) && !this.board.seats[mySite]?.drawn.includes(tile);
  }
}
