import { hasDeclared } from '../../src/table/board/Board.ts';
import { changes, declares, meld } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { nextOfKind } from '../../src/table/rules/blocks.ts';
import { readyDiscards } from '../../src/table/rules/hand.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import { type Choice, Hand, type HandRules } from '../mahjong/Hand.ts';
import { winNames } from './winNames.ts';

const { OPT_CHU_PAI, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU, CHAN } = Opt_Enum_MJ;
const { GUO_HU, DU_BAO, SHANG_DA_TAI, FENGTOU_GANG_ZFB, FENGTOU_GANG_DNXB } = Opt_Enum_MJ;

const WINDS = [1, 2, 3, 4];
const DRAGONS = [5, 6, 7];
const isHonour = (value: number) => value <= 7;

/** Stakes that everybody else pays for a kong; one of honours brings another. */
const KONGS: Record<number, number | undefined> = {
  [OPT_MGANG]: 1,
  [OPT_BGANG]: 1,
  [OPT_AGANG]: 2,
  [FENGTOU_GANG_DNXB]: 2,
};

/** How often a name doubles a win. */
const DOUBLES: Record<string, number | undefined> = { 龙: 2, 平胡: 0, 提溜: 0 };
const HIGHEST = 6;

export interface TianjinRules extends HandRules {
  /** A wind that is turned up makes all winds wild, a dragon all dragons. */
  wildKinds?: boolean;
  /** Who lets a win go wins twice as much later. */
  letsGo?: boolean;
  /** A ready hand can be declared, and dragons or winds laid down together. */
  declares?: boolean;
}

/** Only the own draw wins, and a hand is called by how its last tile came. */
export class TianjinHand extends Hand {
  declare protected readonly rules: TianjinRules;
  /** Names that don't double, and declarations that can't be made, where friends have agreed on that. */
  leftOut: ReadonlySet<string> = new Set();
  /** By seat: the banker whether he stays, the others how far they raise. */
  raises: number[] = [];
  /** What everybody plays for beside that. */
  stakes: number[] = [];
  readonly kongs = this.board.seats.map(() => ({ count: 0, stakes: 0, honours: 0 }));
  /** How often a seat's win counts, after all that it has let go. */
  readonly doubled = this.board.seats.map(() => 1);
  /** Who has discarded a wild tile can't win any more. */
  private readonly barred = new Set<Seat>();

  protected override get changes() {
    return {
      ...changes,
      [FENGTOU_GANG_ZFB]: meld(FENGTOU_GANG_ZFB),
      [FENGTOU_GANG_DNXB]: meld(FENGTOU_GANG_DNXB),
      [DU_BAO]: declares(),
      [SHANG_DA_TAI]: declares({ level: ({ paiArr }) => paiArr[1]!.paiVal }),
    };
  }

  override get winRules() {
    return { ...super.winRules, sevenPairs: false };
  }

  protected override wildFor(turned: number): number[] {
    const kind = this.rules.wildKinds && [WINDS, DRAGONS].find((values) => values.includes(turned));
    return kind ? [turned, ...kind.filter((value) => value !== turned)] : [turned, nextOfKind(turned)];
  }

  /** 2 is the one that was turned up. */
  protected override flagOf(value: number): number {
    return super.flagOf(value) && (value === this.board.wild[0] ? 2 : 1);
  }

  protected override canWin(seat: Seat, values: number[]): boolean {
    return !this.barred.has(seat) && super.canWin(seat, values);
  }

  protected override askOwn(): void {
    super.askOwn();
    const { turn, rules } = this;
    const choices = this.open.get(turn)!;
    const win = choices.find(({ code }) => code === OPT_HU);
    if (win && rules.letsGo) choices.push({ code: GUO_HU, tiles: win.tiles });
    if (rules.declares && !hasDeclared(this.board.seats[turn]!)) choices.push(...this.declarations());
  }

  private declarations(): Choice[] {
    const values = this.valuesOf(this.turn);
    const { wild } = this.board;
    const plain = values.filter((value) => !wild.includes(value));
    const kongs = [
      { code: FENGTOU_GANG_ZFB, tiles: DRAGONS },
      ...(this.left ? [{ code: FENGTOU_GANG_DNXB, tiles: WINDS }] : []),
    ].filter(({ tiles }) => tiles.every((value) => plain.includes(value)));
    // Who can't win needn't bind himself.
    const ready = this.barred.has(this.turn) ? [] : [...readyDiscards(values, this.winRules)];
    const discards = ready.sort(([, a], [, b]) => b.length - a.length).map(([value]) => value);
    const level = Math.min(HIGHEST, values.length - plain.length);
    return [
      ...kongs,
      ...(this.leftOut.has('独暴') ? [] : discards.map((value) => ({ code: DU_BAO, tiles: [value] }))),
      ...(discards[0] && level && !this.leftOut.has('上台')
        ? [{ code: SHANG_DA_TAI, tiles: [discards[0], level] }]
        : []),
    ];
  }

  /** Whoever is ready declares; half of them alone against all. */
  override advise(seat: Seat): Choice | undefined {
    const choices = this.open.get(seat)!;
    const find = (wanted: number) => choices.find(({ code }) => code === wanted);
    if (find(OPT_HU)) return undefined;
    return find(FENGTOU_GANG_ZFB) ?? find(FENGTOU_GANG_DNXB) ?? find(SHANG_DA_TAI) ?? find(DU_BAO);
  }

  override selects(seat: Seat): boolean {
    return !!this.open.get(seat)?.some(({ code }) => code === DU_BAO);
  }

  protected override act(choice: Choice): void {
    const { code, tiles } = choice;
    const pSite = this.turn;
    const message = { pSite, paiArr: tiles.map((paiVal) => ({ paiVal, paiflg: 0, paiOwner: pSite })) };
    switch (code) {
      case GUO_HU:
        this.letGo(message);
        break;
      case FENGTOU_GANG_ZFB:
        this.do(code, message);
        this.askOwn();
        break;
      case FENGTOU_GANG_DNXB:
        this.do(code, message);
        this.draw(pSite, true);
        break;
      case DU_BAO:
      case SHANG_DA_TAI:
        this.do(code, message);
        this.discards++;
        this.askOthers(tiles[0]!, false);
        break;
      default:
        if (code === OPT_CHU_PAI && this.board.wild.includes(tiles[0]!)) this.barred.add(pSite);
        super.act(choice);
    }
  }

  /** Only a discard is left then. */
  private letGo(message: { pSite: Seat }): void {
    const seat = message.pSite;
    this.doubled[seat]! *= 2;
    this.tell(GUO_HU, message);
    this.askOwn();
    const discards = this.open.get(seat)!.filter(({ code }) => code === OPT_CHU_PAI);
    this.open.set(seat, discards);
  }

  protected override do(id: number, message: any): void {
    super.do(id, message);
    const stakes = KONGS[id];
    if (!stakes) return;
    const own = this.kongs[message.pSite]!;
    const ofHonours = Number(isHonour(message.paiArr[0].paiVal));
    own.count++;
    own.stakes += stakes + ofHonours;
    own.honours += ofHonours;
    if (ofHonours) this.tell(CHAN, { pSite: message.pSite });
  }

  /** What a win would count at this moment. */
  worthNow(seat: Seat): number {
    return this.worthOf(seat, this.valuesOf(seat), { afterKong: this.drawnAfterKong }).times;
  }

  override worthOf(seat: Seat, hand: readonly number[], { afterKong }: Partial<WonHand> = {}) {
    const kinds = winNames(hand, this.winRules, afterKong).map((name) => {
      const doubles = (DOUBLES[name] ?? 1) - Number(this.leftOut.has(name));
      return { name, times: 2 ** Math.max(0, doubles) };
    });
    const times = kinds.reduce((product, kind) => product * kind.times, this.declaredTimes(seat));
    return { kinds, times: times * this.doubled[seat]! };
  }

  /** How often a win counts for having declared: alone as much as one level. */
  declaredTimes(seat: Seat): number {
    const { declared } = this.board.seats[seat]!;
    return declared === null ? 1 : 2 ** Math.max(1, declared);
  }
}
