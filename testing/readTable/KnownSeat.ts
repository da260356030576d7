import type { Desk, Win } from '../../localhall/Desk.ts';
import type { DuelHand } from '../../localhall/duel/DuelHand.ts';
import type { ElementHand } from '../../localhall/flhs/ElementHand.ts';
import { botProfileOf } from '../../localhall/handlers/userOthers.ts';
import type { RedHand } from '../../localhall/hzmj/RedHand.ts';
import type { BountyHand } from '../../localhall/kawuxing/BountyHand.ts';
import type { SkinHand } from '../../localhall/kkf/SkinHand.ts';
import type { Hand } from '../../localhall/mahjong/Hand.ts';
import { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import type { TianjinHand } from '../../localhall/tianjin/TianjinHand.ts';
import { ZodiacDesk } from '../../localhall/zodiac/ZodiacDesk.ts';
import type { ZodiacHand } from '../../localhall/zodiac/ZodiacHand.ts';
import { vipNumber } from '../../src/services/player/vipNumber.ts';
import { COVERED_FLAG, handOf, type Tile, wonTilesOf } from '../../src/table/board/Board.ts';
import { serverGame } from '../serverGame.ts';

/**
 * Positions of the players' panels, counted from the player's own seat, by the number of players: 0 is at the bottom, 1
 * to its right.
 */
const POSITIONS: Record<number, readonly number[]> = { 2: [0, 2], 3: [0, 1, 3], 4: [0, 1, 2, 3] };
/** Names of the positions on the screen, for the descriptions of differences. */
const PLACE_NAMES = ['at the bottom', 'on the right', 'at the top', 'on the left'];
/** Marks for the suits that players can give up, starting with 0 for none, and for the winners in their order. */
const SUIT_MARKS = [undefined, 'tiao', 'wan', 'tong'];
const PLACE_MARKS = ['first', 'second', 'third'];
/** By how much lit stars multiply a win, by their number. */
const STAR_MULTIPLIERS = [0, 2, 4, 6, 16, 20, 24, 42, 48, 54, 80, 88, 96];

/** Flowers and other special tiles have higher values. Their pictures depend on the game. */
const LAST_ORDINARY_TILE = 45;

/** What only the hands of some games have. */
type Special<H extends Hand> = Partial<Omit<H, keyof Hand>>;
/** A hand of any game. What its game doesn't have is undefined. */
type AnyHand = Hand &
  Special<BountyHand> &
  Special<DuelHand> &
  Special<ElementHand> &
  Special<RedHand> &
  Special<SkinHand> &
  Special<TianjinHand> &
  Special<ZodiacHand>;

/** What the server knows about a seat, in the form in which the viewer reads it. */
export class KnownSeat {
  constructor(
    private readonly desk: Desk,
    private readonly hand: AnyHand,
    readonly seat: number,
    private readonly viewerUid: number,
  ) {}

  private get tiles() {
    return this.hand.board.seats[this.seat]!;
  }

  private get profile() {
    const uid = this.desk.players[this.seat]!;
    return this.desk.hall.players.find(uid)?.user ?? botProfileOf(uid);
  }

  get name(): string {
    return this.profile.name;
  }

  /** Address of the picture with the player's VIP level; undefined if they have none. */
  get vipBadge(): string | undefined {
    const { vip_level: level = 0 } = this.profile;
    return level ? `art://vip-${vipNumber(level)}` : undefined;
  }

  /** The player's balance, including what they have won or lost in this hand so far. */
  get balance(): number {
    return this.desk.plan.balance(this.seat) + (this.desk.game?.runningScores?.()[this.seat] ?? 0);
  }

  /** Position of the seat on the viewer's screen. */
  get position(): number {
    const { players } = this.desk;
    const distance = (this.seat - players.indexOf(this.viewerUid) + players.length) % players.length;
    return POSITIONS[players.length]![distance]!;
  }

  /** Values of the tiles that are marked in all hands after the hand. */
  get tilesMarkedAtEnd(): number[] {
    return [...markedValues(this.hand), treasureOf(this.hand)];
  }

  /** The player's name and position, for the description of a difference. */
  get label(): string {
    return `${this.name} ${PLACE_NAMES[this.position]}`;
  }

  /** What the player has won or lost in the hand that has just ended. */
  get result(): number {
    return this.desk.scores.at(-1)![this.seat]!;
  }

  /** The player's winning hand, or the best one if they have won several times. */
  get win(): Win | undefined {
    return this.desk.wins.get(this.seat);
  }

  /** Marks that belong to this seat, without those that only tell how the player is connected. */
  get marks(): string[] {
    const { hand, seat } = this;
    // In games with stars, the banker has no mark.
    const isMarkedBanker = hand.banker === seat && !('stars' in hand);
    const hasLeft = hand.winners.includes(seat) && !hand.isActive(seat);
    const marks = [
      isMarkedBanker && 'zhuang',
      serverGame(this.desk, MahjongDesk)?.autoPlayStates[seat] && 'tuoguan',
      SUIT_MARKS[this.tiles.givenUpSuit],
      hasLeft && PLACE_MARKS[hand.winners.indexOf(seat)],
    ];
    return marks.filter((mark) => !!mark) as string[];
  }

  /** Numbers on the seat's badges: raises, points and multipliers. Badges for 0 are left out. */
  get badgeNumbers(): number[] {
    const { hand, seat } = this;
    const { game } = this.desk;
    const anger = game instanceof ZodiacDesk && hand.zodiac?.hasAnger ? game.reportedAnger[seat] : 0;
    const multipliers = [
      hand.factorOf?.(seat),
      hand.treasureMultiplier?.(seat),
      hand.allFlags?.[seat]?.totalBei,
      // The factor for the next win of a player who has passed up a win.
      hand.doubled?.[seat],
    ];

    return ascending([
      hand.raises?.[seat],
      hand.multiples?.[seat],
      hand.isActive(seat) ? hand.fans?.[seat] : 0,
      anger,
      STAR_MULTIPLIERS[hand.stars?.[seat]?.length ?? 0],
      // Equal dice double the win of every player, but only the viewer has a badge for it.
      hand.isDoubled && this.position === 0 ? 2 : 0,
      hand.isCounted ? 2 ** (hand.doublings![seat]! - 1) : 0,
      ...multipliers.filter((multiplier = 0) => multiplier > 1),
    ]);
  }

  /** The numbers of element cards, which only one game has. The viewer's own cards are shown elsewhere. */
  get cardCounts(): number[] {
    const { cards } = this.hand;
    return cards && this.position > 0 ? ascending(cards[this.seat]!) : [];
  }

  /**
   * The ordinary tiles that others see of this seat after the hand. Of a concealed kong, they only see one. Null in the
   * game in which fives can have a red face.
   */
  get tilesAtEnd(): number[] | null {
    if ('redTiles' in this.hand) return null;

    const { melds } = this.tiles;
    const visibleMelds = melds.flatMap(({ tiles }) => (tiles[0]!.flag === COVERED_FLAG ? tiles.slice(-1) : tiles));
    // In games where winners play on, the tile of the player's best win is shown next to the hand.
    const shownTiles = [
      ...handOf(this.tiles),
      ...visibleMelds,
      ...wonTilesOf(this.tiles)
        .filter(({ value }) => value === this.win?.winningTile)
        .slice(-1),
      ...(this.tiles.rows.beside ?? []),
    ];
    return ascending(ordinaryTiles(shownTiles.map(({ value }) => value)));
  }
}

/** Returns the seats of a hand, as the player with this user id knows them. */
export const knownSeats = (desk: Desk, hand: Hand, viewerUid: number): KnownSeat[] =>
  desk.players.map((_, seat) => new KnownSeat(desk, hand, seat, viewerUid));

/** Returns the values of the tiles that are marked wherever they lie open. Each game only has some of these. */
export const markedValues = ({ board, skins = [], bounties = [] }: AnyHand): number[] => [
  ...board.wild,
  ...skins,
  ...bounties,
];

/** Returns the value of the treasure tile, which only one game has, or 0. During the hand, it isn't marked everywhere. */
export const treasureOf = ({ treasure = 0 }: AnyHand): number => treasure;

/** Whether a tile is one of the fives that have a red face in one game. */
export const hasRedFace = ({ redTiles }: AnyHand, tile: Tile): boolean => !!redTiles?.has(tile);

export const ordinaryTiles = (values: readonly number[]): number[] =>
  values.filter((value) => value <= LAST_ORDINARY_TILE);

/** Sorts the numbers, and leaves out zeros. */
export const ascending = (numbers: readonly (number | undefined)[]): number[] =>
  numbers.filter((number) => !!number).sort((a, b) => a! - b!) as number[];
