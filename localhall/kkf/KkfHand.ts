import { handOf, suitOf } from '../../src/table/board/Board.ts';
import { laidAside } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { nextOfKind } from '../../src/table/rules/blocks.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import type { Payment } from '../mahjong/BloodHand.ts';
import { type Choice, Hand, type Outcome, TABLE } from '../mahjong/Hand.ts';

const { OPT_HU, OPT_GUO, OPT_AGANG, OPT_HAIDI_LAO } = Opt_Enum_MJ;
/** Lay a tile aside: the fans that it brings. */
const [SKIN, WILD] = [252, 253];
const FANS: Record<number, number | undefined> = { [SKIN]: 1, [WILD]: 2 };

const [ZHONG, BAI] = [5, 7];
/** In this order one makes the next wild; the red dragon never is. */
const HONOURS = [1, 2, 3, 4, 6, BAI];
const [WIND, MIDDLE] = [2, 4];

/** Notices, and the number of fans or tiles laid aside that leads to them. */
const [PUSHES, NOT_OPEN, SEVEN_SKINS, TEN_KONGS] = [10, 12, 13, 14];
const NEAR = 6;
const [PAYS_ALL, NOBODY] = [1, 3];
/** The warning for who still holds a skin while somebody comes near the highest worth. */
const SKINS_FIRST = 3;

/** The highest worth, and what fans alone can bring. */
const [TOP, MOST] = [32, 16];
const GOLD: readonly string[] = ['清一色', '对对胡'];

/** Skins and wild tiles are laid aside for fans and new tiles; only an open hand wins on a discard. */
export class KkfHand extends Hand {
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
    return [turned === ZHONG ? HONOURS[4]! : HONOURS[(HONOURS.indexOf(turned) + 1) % HONOURS.length]!];
  }

  protected override flagOf(value: number): number {
    return this.board.wild.includes(value) ? 1 : this.skins?.includes(value) ? 2 : 0;
  }

  override turnUp(): void {
    const { paiVal: laizp } = this.take(TABLE);
    const [laiz] = this.wildFor(laizp) as [number];
    this.board.wild = [laiz];
    this.skins = [laizp === ZHONG ? BAI : laizp, ZHONG];
    const isMiddle = suitOf(laiz) > 0 && ((laiz - 10) % 11) % 3 === 1;
    this.kind = laiz < ZHONG ? WIND : isMiddle ? MIDDLE : 0;
    for (const tile of this.board.seats.flatMap(handOf)) tile.flag = this.flagOf(tile.value);
    this.tell(114, { laizp, laiz, GudingGang: ZHONG, GudingGang2: BAI, IsFengLai: this.kind });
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
    if (id === SKIN && aside.filter(({ value }) => this.skins.includes(value)).length === 7)
      this.notice(pSite, SEVEN_SKINS);
    if (aside.length === 10) this.notice(pSite, TEN_KONGS);
    if (this.fans[pSite]! < NEAR || this.pushing.includes(pSite)) return;
    this.pushing.push(pSite);
    this.notice(pSite, PUSHES);
  }

  private notice(playersite: Seat, type: number, to?: Seat): void {
    this.tell(303, { playersite, type, baopaiopt: NOBODY }, to);
  }

  override worthOf(seat: Seat, hand: readonly number[], how?: Partial<WonHand>) {
    const { kinds } = super.worthOf(seat, hand, how);
    const isGold = kinds.some(({ name }) => GOLD.includes(name));
    return { kinds, times: isGold ? TOP : Math.min(MOST, 2 ** this.fans[seat]!) };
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
    for (const [id, draft, to] of this.hintsFor(turn)) this.tell(id, draft, to);
  }

  /** What a player knows before he is asked: which discards are dear, and that he wins the most. */
  hintsFor(seat: Seat): [id: number, draft: object, to: Seat][] {
    const choices = this.open.get(seat) ?? [];
    const values = new Set(this.valuesOf(seat));
    const others = [...values].filter((value) => !this.skins.includes(value));
    const isWarned = seat === this.turn && this.pushing.length > 0 && others.length < values.size;
    const win = choices.find(({ code }) => code === OPT_HU);
    const hand = seat === this.turn ? this.valuesOf(seat) : [...this.valuesOf(seat), ...(win?.tiles ?? [])];
    const isGold = !!win && this.worthOf(seat, hand).times === TOP;
    return [
      ...(isWarned
        ? [[311, { s_site: seat, pai_Arr: others.map((paiVal) => ({ paiVal, code: SKINS_FIRST })) }, seat] as const]
        : []),
      ...(isGold ? [[315, { s_site: seat, type: 1 }, seat] as const] : []),
    ].map((hint) => [...hint]);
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
    for (const seat of this.open.keys()) for (const hint of this.hintsFor(seat)) this.tell(...hint);
  }

  protected override act(choice: Choice): void {
    if (choice.code === OPT_GUO) this.draw(this.after(this.turn));
    else super.act(choice);
  }

  protected override draw(seat: Seat, afterKong = false): void {
    const left = this.left - this.rules.rest;
    if (left <= 0) this.tell(317, { pai_Arr: this.wall.tiles.map((paiVal) => ({ paiVal })) });
    else if (!this.isLastRound && !afterKong && left <= this.board.seats.length) {
      this.isLastRound = true;
      this.tell(OPT_HAIDI_LAO, { pSite: seat });
    }
    super.draw(seat, afterKong);
  }

  // ---- wins

  protected override win(winner: Seat, from: Seat | null, value: number): void {
    if (from !== null) {
      const { kinds } = this.worthOf(winner, [...this.valuesOf(winner), value]);
      this.paysAll = this.pushing.includes(winner) || kinds.some(({ name }) => name === '清一色');
      if (this.paysAll) this.tell(303, { playersite: from, type: 0, baosite: from, baopaiopt: PAYS_ALL });
    }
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
