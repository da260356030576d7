import { handOf, suitOf } from '../../src/table/board/Board.ts';
import { laidAside } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { nextOfKind } from '../../src/table/rules/blocks.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import type { Payment } from '../mahjong/BloodHand.ts';
import { type Choice, Hand, type HandRules, type Outcome, TABLE } from '../mahjong/Hand.ts';
import type { Told } from '../mahjong/MahjongGame.ts';

const { OPT_HU, OPT_GUO, OPT_AGANG, OPT_HAIDI_LAO } = Opt_Enum_MJ;
/** Lay a tile aside: the fans that it brings. */
const [SKIN, WILD] = [252, 253];
const FANS: Record<number, number | undefined> = { [SKIN]: 1, [WILD]: 2 };

const [ZHONG, FA, BAI] = [5, 6, 7];
/** In this order one makes the next wild; the red dragon never is. */
const HONOURS = [1, 2, 3, 4, FA, BAI];
/** The kinds of wild tiles: like the one before, a wind, after equal dice, a 2, 5 or 8. */
const [AGAIN, WIND, DICE, MIDDLE] = [1, 2, 3, 4];

/** Notices, and the number of fans or tiles laid aside that leads to them. */
const [PUSHES, NOT_OPEN, SEVEN_SKINS, TEN_KONGS] = [10, 12, 13, 14];
const NEAR = 6;
const [PAYS_ALL, NOBODY] = [1, 3];
/** The warning for who still holds a skin while somebody comes near the highest worth. */
const SKINS_FIRST = 3;

/** The highest worth, and what fans alone can bring. */
const [TOP, MOST] = [32, 16];
const GOLD: readonly string[] = ['清一色', '碰碰胡'];
export const isGold = (kinds: readonly { name: string }[]): boolean => kinds.some(({ name }) => GOLD.includes(name));

/** What the kinds are called here. */
const NAMES: Record<string, string | undefined> = { 对对胡: '碰碰胡', 抢杠胡: '抢杠', 海底捞月: '海底捞' };

/** What friends can choose. */
export interface KkfRules extends HandRules {
  /** Kinds of wild tiles that double every win. */
  doubles?: readonly number[];
  /** Fans count without an end. */
  isOpenEnded?: boolean;
  /** Nobody draws once more at the end. */
  endsAtOnce?: boolean;
}

/** What a desk remembers of the hand before: its wild tile, and who has won it with the highest worth. */
export interface Before {
  wild: number;
  gold: Seat;
}

/** Skins and wild tiles are laid aside for fans and new tiles; only an open hand wins on a discard. */
export class KkfHand extends Hand {
  declare protected readonly rules: KkfRules;
  before: Before = { wild: 0, gold: -1 };
  skins: number[] = [];
  /** Of the wild tile: a wind, or a 2, 5 or 8. */
  kind = 0;
  readonly fans = this.board.seats.map(() => 0);
  readonly pushing: Seat[] = [];
  /** Each seat draws once more, and wins or passes. */
  isLastRound = false;
  /** Who has discarded the winning tile pays for the others, too. */
  paysAll = false;
  /** What winners are called and paid, where the others play on. */
  readonly payments: Payment[] = [];
  readonly texts = this.board.seats.map(() => '');

  protected override get changes() {
    return { ...super.changes, [SKIN]: laidAside(), [WILD]: laidAside() };
  }

  // ---- the wild tile

  protected override wildFor(turned: number): number[] {
    if (suitOf(turned)) return [nextOfKind(turned)];
    const { values } = this.rules;
    const honours = HONOURS.filter((value) => values?.includes(value) ?? true);
    return [turned === ZHONG ? FA : honours[(honours.indexOf(turned) + 1) % honours.length]!];
  }

  protected override flagOf(value: number): number {
    return this.board.wild.includes(value) ? 1 : this.skins.includes(value) ? 2 : 0;
  }

  override turnUp(): void {
    const { paiVal: laizp } = this.take(TABLE);
    const [laiz] = this.wildFor(laizp) as [number];
    this.board.wild = [laiz];
    this.skins = [laizp === ZHONG ? BAI : laizp, ZHONG];
    this.kind = this.kindOf(laiz);
    for (const tile of this.board.seats.flatMap(handOf)) tile.flag = this.flagOf(tile.value);
    this.tell(114, { laizp, laiz, GudingGang: ZHONG, GudingGang2: BAI, IsFengLai: this.kind });
  }

  private kindOf(wild: number): number {
    const [first, second] = this.dice;
    if (first === second) return DICE;
    if (wild < ZHONG) return WIND;
    if (suitOf(wild) && ((wild - 10) % 11) % 3 === 1) return MIDDLE;
    return wild === this.before.wild ? AGAIN : 0;
  }

  // ---- fans

  protected override asidesOf(seat: Seat): Choice[] {
    if (this.left <= this.rules.rest) return [];
    const held = new Set(this.valuesOf(seat));
    const aside = (code: number, values: readonly number[]) =>
      values.filter((value) => held.has(value)).map((value) => ({ code, tiles: [value] }));
    return [...aside(SKIN, this.skins), ...aside(WILD, this.board.wild)];
  }

  protected override do(id: number, message: any): void {
    super.do(id, message);
    const fans = FANS[id];
    if (!fans) return;
    const { pSite } = message;
    this.fans[pSite]! += fans;
    this.tell(304, { FanshuArr: this.fans });
    const aside = this.board.seats[pSite]!.rows.flowers!;
    const skins = aside.filter(({ value }) => this.skins.includes(value));
    if (id === SKIN && skins.length === 7) this.notice(pSite, SEVEN_SKINS);
    if (aside.length === 10) this.notice(pSite, TEN_KONGS);
    if (this.fans[pSite]! < NEAR || this.pushing.includes(pSite)) return;
    this.pushing.push(pSite);
    this.notice(pSite, PUSHES);
  }

  private notice(playersite: Seat, type: number, to?: Seat): void {
    this.tell(303, { playersite, type, baopaiopt: NOBODY }, to);
  }

  override worthOf(seat: Seat, hand: readonly number[], how?: Partial<WonHand>) {
    const kinds = super
      .worthOf(seat, hand, how)
      .kinds.map((kind) => ({ ...kind, name: NAMES[kind.name] ?? kind.name }));
    const { doubles, isOpenEnded } = this.rules;
    const fans = 2 ** this.fans[seat]!;
    const times = isGold(kinds) ? TOP : isOpenEnded ? fans : Math.min(MOST, fans);
    return { kinds, times: doubles?.includes(this.kind) ? 2 * times : times };
  }

  // ---- questions

  protected override askOwn(): void {
    super.askOwn();
    const { turn, open } = this;
    const choices = open.get(turn)!;
    if (this.isLastRound) {
      const wins = choices.filter(({ code }) => code === OPT_HU);
      open.clear();
      if (!wins.length) {
        this.draw(this.after(turn));
        return;
      }
      open.set(turn, [...wins, { code: OPT_GUO, tiles: [] }]);
    }
    this.hint(turn);
  }

  private hint(seat: Seat): void {
    for (const [id, draft, to] of this.hintsFor(seat)) this.tell(id, draft, to);
  }

  /** What a player knows before he is asked: which discards are dear, and that he wins the most. */
  hintsFor(seat: Seat): Told[] {
    const hints: Told[] = [];
    const hand = this.valuesOf(seat);
    const others = hand.filter((value) => !this.skins.includes(value));
    if (seat === this.turn && this.pushing.length && others.length < hand.length) {
      const pai_Arr = [...new Set(others)].map((paiVal) => ({ paiVal, code: SKINS_FIRST }));
      hints.push([311, { s_site: seat, pai_Arr }, seat]);
    }
    const win = this.open.get(seat)?.find(({ code }) => code === OPT_HU);
    const won = seat === this.turn ? hand : [...hand, ...(win?.tiles ?? [])];
    if (win && isGold(this.worthOf(seat, won).kinds)) hints.push([315, { s_site: seat, type: 1 }, seat]);
    return hints;
  }

  /** Who has claimed nothing can't win on a discard. */
  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    if (this.skins.includes(value)) return [];
    const choices = super.claimsOf(seat, value, isKong);
    const isOpen = this.board.seats[seat]!.melds.some(({ code }) => code !== OPT_AGANG);
    if (isOpen || !choices.some(({ code }) => code === OPT_HU)) return choices;
    this.notice(seat, NOT_OPEN, seat);
    return choices.filter(({ code }) => code !== OPT_HU);
  }

  protected override askOthers(value: number, isKong: boolean): void {
    super.askOthers(value, isKong);
    if (this.open.has(this.turn)) return;
    for (const seat of this.open.keys()) this.hint(seat);
  }

  protected override act(choice: Choice): void {
    if (choice.code === OPT_GUO) this.draw(this.after(this.turn));
    else super.act(choice);
  }

  protected override draw(seat: Seat, afterKong = false): void {
    const left = this.left - this.rules.rest;
    if (left <= 0) this.tell(317, { pai_Arr: this.wall.tiles.map((paiVal) => ({ paiVal })) });
    else if (!this.rules.endsAtOnce && !this.isLastRound && !afterKong && left <= this.board.seats.length) {
      this.isLastRound = true;
      this.tell(OPT_HAIDI_LAO, { pSite: seat });
    }
    super.draw(seat, afterKong);
  }

  // ---- wins

  protected override win(winner: Seat, from: Seat | null, value: number): void {
    const { kinds } = this.worthOf(winner, [...this.valuesOf(winner), value]);
    const isDear = this.pushing.includes(winner) || kinds.some(({ name }) => name === '清一色');
    this.paysAll = from !== null && isDear;
    if (this.paysAll) this.tell(303, { playersite: from, type: 0, baosite: from, baopaiopt: PAYS_ALL });
    super.win(winner, from, value);
  }

  protected override won(outcome: Outcome & { winner: Seat }): void {
    const { winner, from, kinds, times } = outcome;
    const name = kinds.map((kind) => kind.name).join(' ');
    this.texts[winner] = `${name}:${times}番`;
    if (this.rules.playsOn) {
      const payers = from === null ? this.others() : [from];
      const share = this.paysAll ? times * this.others().length : times;
      const scores = this.board.seats.map((_, seat) =>
        seat === winner ? share * payers.length : payers.includes(seat) ? -share : 0,
      );
      this.payments.push({ scores, code: OPT_HU, to: winner, name, times });
    }
    super.won(outcome);
  }
}
