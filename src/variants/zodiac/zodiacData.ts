import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { hasDeclared } from '../../table/board/Board.ts';
import { perHand, type SeatMarks } from '../../table/client/mjDataBase.ts';
import { automatic, type Option } from '../../table/client/offer.ts';
import { amount } from '../../table/coins/amounts.ts';
import { flowData } from '../../table/flow/flowData.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { discardPlace } from '../../table/tiles/places.ts';
import { CODE, FLIPS, WINS } from './codes.ts';
import { animalKinds, dbxlKinds } from './kinds.ts';

/** Rows beside the discards, one behind the other; what doesn't fit lies on top. */
const beside = (z: number) => ({ line: 4, lines: 1, x: -0.62, z });

/** Whether a win reaches what the room allows at the most. */
export function isMost(times: number): boolean {
  const cap = (D.roomRule[globalData.goldSiteID] as { ceilingmultiple?: number } | undefined)?.ceilingmultiple;
  return !!cap && times >= cap;
}

/** What something multiplies, from 10,000 on in larger units. */
export const shortly = (times: number, decimals = 1): string => dovTools.format(times, decimals, 1, 2);

type Badge = NonNullable<SeatMarks['badges']>[number];

const TREASURE_COLORS: Readonly<Record<number, Badge['color']>> = { 1: 'gold', 2: 'bronze', 3: 'violet' };

/** The more stars, the dearer the plate. */
function colorOfStars(times = 0): Badge['color'] {
  if (times >= 80) return 'gold';
  if (times >= 42) return 'violet';
  return times >= 16 ? 'sky' : 'jade';
}

/** What somebody has lit, and the numbers of the maps that are complete. */
interface Stars {
  stars: readonly number[];
  maps: readonly number[];
}

/** What multiplies a win, and what else is known of a hand with treasures, stars and anger. */
export class zodiacData extends perHand(
  {
    /** By seat. */
    treasures: [] as number[],
    /** Of which kind that multiple is, from 1 on. */
    treasureKinds: [] as number[],
    stars: [] as (Stars | undefined)[],
    starWorth: [] as number[],
    anger: [] as number[],
    /** Winners turn over what they draw. */
    isLastPhase: false,
    /** What the win that is offered counts, and what it brings. */
    worth: null as { beishu: number } | null,
    coins: 0,
    /** The hands that the server recommends, the nearest first. */
    advice: null as Advised | null,
    /** He has just come back, and knows the advice. */
    isBack: false,
  },
  flowData,
) {
  /** The faces that are chosen where nothing is stored. */
  pai_main_select = 0;

  override readonly rowPlaces = {
    discards: discardPlace(6, 3),
    won: beside(-0.6),
    flowers: beside(-0.7875),
    bao: beside(-0.975),
  };

  /** What stands above a win: that it can't count more, that nobody has won before, and the worth also of later ones. */
  protected readonly tells = { most: true, first: true, later: false };

  override readonly hidesBanker = true;
  override readonly asksWinners = true;

  /** Winners turn over their tiles themselves. */
  override autoAnswer(options: readonly Option[]): Option | undefined {
    return this.trusteeshipState ? automatic(options) : options.find(({ flgAuto }) => flgAuto === 1);
  }

  /** Who has won, or can only play what he has drawn, gets a look at it. */
  override secondsSeen(choice: Option): number {
    if (choice.operCode === CODE.TREASURE) return 0.8;
    return choice.operCode === Opt_Enum_MJ.OPT_CHU_PAI && !this.trusteeshipState ? 1 : super.secondsSeen(choice);
  }

  override seatMarks(seat: Seat): SeatMarks {
    const tiles = this.board.seats[seat];
    const times = (count = 0) => (count ? `×${shortly(count, 2)}` : '');
    const stars = this.starWorth[seat];
    const anger = this.anger[seat];
    const badges: Badge[] = [
      { words: times(this.treasures[seat]), color: TREASURE_COLORS[this.treasureKinds[seat] ?? 1] },
      { words: times(stars), color: colorOfStars(stars), opens: 'uigame12xzStarSign' },
      // From the first word of it on, also when it is spent.
      { words: anger === undefined ? '' : `怒气值:${anger}`, color: 'red' },
    ];
    return {
      sign: tiles && hasDeclared(tiles) ? 'art://flame-small' : undefined,
      badges: badges.filter(({ words }) => words),
    };
  }

  /** Whether one of the tiles that would be turned over wins. */
  isWinningFlip({ operCode, paiArr }: Option): boolean {
    const waiting = this.tingArr.get(0)?.paiArr.map(({ paiVal }) => paiVal) ?? [];
    return operCode !== CODE.FLIP_FIRST && paiArr.some(({ paiVal }) => waiting.includes(paiVal));
  }

  override noteOf({ operCode, paiArr }: Option): string | undefined {
    // What a win in anger counts only its card says.
    if (!WINS.includes(operCode) || operCode === CODE.ANGER) return undefined;
    // Who has won wins on in the last phase, whatever that counts.
    const isTold = this.tells.later || !(this.isLastPhase && this.hasWon(globalData.mySite));
    const { beishu = 0 } = (isTold && this.worth) || {};
    // Behind the tiles it may be told that nobody has won before.
    const isFirst = this.tells.first && (paiArr.slice(1).at(-1)?.paiVal ?? 0) > 0;
    const worth = isTold && this.coins ? amount(this.coins) : beishu > 0 && `${shortly(beishu)}倍`;
    return [isFirst && '首胡', this.tells.most && isMost(beishu) && '封顶', worth].filter(Boolean).join(' ');
  }
}

export class dbxlData extends zodiacData {
  override readonly winKinds = dbxlKinds;
  protected override readonly tells = { most: false, first: true, later: false };
}

/** Luck, wealth and long life stand for any tile. */
const GODS = [81, 82, 83];

export class animalData extends zodiacData {
  override readonly wild = GODS;
  override readonly winKinds = animalKinds;
}

export class starData extends animalData {
  protected override readonly tells = { most: true, first: false, later: true };

  /** Tiles that are turned over tell it, too, where one of them wins. */
  override noteOf(option: Option): string | undefined {
    const isWin = FLIPS.includes(option.operCode) && this.isWinningFlip(option);
    return super.noteOf(isWin ? { ...option, operCode: CODE.WIN_ON_FLIP } : option);
  }
}

/** Kinds of hands by number, with the range of the nearest and the tiles that are meant. */
export interface Advised {
  kinds: readonly number[];
  range?: readonly [least: number, most: number];
  triplets?: readonly number[];
  rest?: readonly number[];
}
