import { globalData } from '../../core/state/GlobalData.ts';
import type { Class } from '../../engine/registry.ts';
import type { BallsWon } from '../beasts/ballRules.ts';
import { type Board, emptyBoard, type Tile } from '../board/Board.ts';
import { type HandState, noMarks } from '../board/HandState.ts';
import { COMMON, DIALECT, type Phrase } from '../chat/phrases.ts';
import type { HandScores } from '../handResults.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { USUAL_LINES } from '../tiles/places.ts';

/** What a discard leaves the hand waiting for; `chuPai` 0 is the hand as it is. */
export type ReadyOption = MessageOf<typeof common, 210>['tingArr'][number];

/** A hand of the player that is celebrated before the settlement. */
export interface BigWin {
  huname: string;
  /** What it scored for, with blanks between. */
  extra_data: string;
}

/** Shown in place of a tile it hides what a discard would wait for. */
export const NO_TILE = 99;

/** What the table knows of the running hand. Fields of `perHand` begin anew with each; all others last with the table. */
class TableState {
  board: Board = emptyBoard();
  hand: HandState = noMarks();
  currJu = 0;
  maxJu = 0;
  currZhuangSite: Seat = -1;
  currTouzi: number[] = [];
  /** Stays set for the settlement, which comes after the hand. */
  currSuanfen13009: HandScores | null = null;
  currSuanfen302: MessageOf<typeof common, 302> | null = null;
  /** Details of the friends room. */
  bfdata: any = null;
  /** Seconds to think, when above 0, in place of the usual ones. */
  currThinkTime = -1;

  /** Begins a hand for so many players. */
  init(seats = this.board.seats.length): void {
    this.board = emptyBoard(seats);
    this.hand = noMarks();
    this.currThinkTime = -1;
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
export class mjDataBase extends perHand(
  {
    /** Winner, or -1. */
    currHuSite: -1 as Seat,
    huSites: [] as Seat[],
    /** The table plays for the player. */
    trusteeshipState: false,
    trusteeshipArr: [] as { status: number; num: number }[],
    /** The player waits for one tile. */
    isTing: false,
    /** What the hand waits for, by discard. */
    tingArr: new Map<number, ReadyOption>(),
    /** What it waits for as it is. */
    canHuArr: null as ReadyOption | null,
    /** Players without coins, who may still get some. */
    is_GoldFlyArr: [] as number[],
    /** The player himself is one of them. */
    is_GoldFly: false,
    /** The desk waits for the player to go on. */
    gold_can_ready: false,
    /** What insurance has given back of the hand. */
    baoPeiInfo: null as { add_prop_num: number } | null,
    dahuData: null as BigWin | null,
    fapai_ing: false,
    /** What the hand has brought towards a divine-beast room. */
    ballrecordData: null as BallsWon | null,
    start_ball_num: 0,
    start_currgod_active: false,
  },
  TableState,
) {
  /** What can be said with a tap: for everybody, and in the dialect of the region. */
  chatDc: readonly [Phrase[], Phrase[]] = [COMMON, DIALECT];
  /** The player is asked before he discards a wild tile. */
  hava_dachulztip = true;
  dachulztipstr = '混牌打出后本局将无法胡牌,是否确定打出？';
  /** With more waiting tiles the list only says "any". */
  gameConfig = { JianziHu: '混 吊', Tingcount: 30 };

  /** How many discards lie in a line, and how many lines before the next layer. */
  readonly discardLines = USUAL_LINES;

  /** Names of the hands that are celebrated. */
  bigHuType: ReadonlySet<string> = new Set();

  /** Offers are answered without the player. */
  checkCanAutoChu(): boolean {
    return false;
  }

  /** Bound: only what was just drawn may be discarded. */
  locked(seat: Seat): boolean {
    return this.board.seats[seat]?.declared != null;
  }

  /** Whether the player can't touch a tile of his hand. */
  isBarred(tile: Tile): boolean {
    const { mySite } = globalData;
    const { allowed } = this.hand;
    if (allowed && !allowed.includes(tile.value)) return true;
    return this.locked(mySite) && !this.board.seats[mySite]?.drawn.includes(tile);
  }
}
