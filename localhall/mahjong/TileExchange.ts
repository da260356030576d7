import { exchangeTiles } from '../../src/table/blood/exchange.ts';
import { bloodMessages } from '../../src/table/blood/messages.ts';
import { canExchange } from '../../src/table/blood/swapKinds.ts';
import { receiverOf } from '../../src/table/blood/swapRoutes.ts';
import { handOf, tilesWith } from '../../src/table/board/Board.ts';
import { requests } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { missingToWin } from '../../src/table/rules/hand.ts';
import { randomBelow } from '../random.ts';
import type { SharedQuestion } from '../SharedQuestion.ts';
import { type BloodHand, tilesToGive } from './BloodHand.ts';
import type { MahjongDesk } from './MahjongDesk.ts';

/** How long to wait until everybody has seen the exchange, in seconds. */
const EXCHANGE_TIME = 12;
/** Values of `changeProcess`: the players are choosing tiles, or the exchange is over. */
const [EXCHANGE_OPEN, EXCHANGE_DONE] = [1, 4];
/** A player's answer: none yet, to give away three tiles, or to keep their hand. */
const [UNDECIDED, GIVES, KEEPS] = [0, 1, 2];
/**
 * In some games, players can keep all their tiles instead of exchanging three. Bots do so if their hand is at most this
 * many tiles away from a win.
 */
const GOOD_HAND_DISTANCE = 2;

export interface ExchangeRules {
  /** Which tiles a player may choose, as an index in `SWAP_KINDS`. */
  kind: number;
  /** The tiles given away for a player who doesn't choose any. By default, those that a bot would choose. */
  tilesForAbsent?(values: readonly number[]): number[];
  /** The number on the die, which determines who gets whose tiles. By default, it is random. */
  die?: number;
}

/** Before the first discard, the players exchange three tiles, unless the room's options exclude it. */
export class TileExchange {
  /** The tiles that each seat gives away. The list is empty if the seat keeps its hand. */
  readonly givenTiles = new Map<Seat, number[]>();
  /** True once the tiles have been passed on, or if this room has no exchange. */
  isOver = false;
  private question?: SharedQuestion<number[]>;
  private die = 0;

  constructor(private readonly table: MahjongDesk & { hand: BloodHand; exchangeRules: ExchangeRules }) {}

  run(next: () => void): void {
    const { table } = this;
    if (!table.hand.roomOptions.exchanges) {
      this.isOver = true;
      next();
      return;
    }

    this.question = table.askTogether<number[]>(table.seats, {
      ask: (seat) => this.askForTiles(seat),
      defaultAnswer: (seat) => this.defaultTilesOf(seat),
      onAnswer: (seat, values) => {
        this.givenTiles.set(seat, values);
        table.sendAll(bloodMessages.HUAN_SAN_Z_REPLY, { pSite: seat, isHuan: this.choiceOf(seat) });
      },
      onAllAnswered: () => this.passTiles(next),
    });
  }

  private askForTiles(seat: Seat): void {
    const { seats, exchangeRules, hand } = this.table;
    this.table.sendTo(seat, bloodMessages.HUAN_SAN_Z, {
      changeProcess: EXCHANGE_OPEN,
      luanHuanType: seats.map(() => exchangeRules.kind),
      paiArr: tilesToGive(hand.valuesOf(seat)).map((paiVal) => ({ paiVal })),
    });
  }

  /** Chooses the tiles to give away for a player who hasn't chosen any. Bots keep a good hand if the rules allow it. */
  private defaultTilesOf(seat: Seat): number[] {
    const { desk, hand, exchangeRules } = this.table;
    const { kind, tilesForAbsent = tilesToGive } = exchangeRules;
    const values = hand.valuesOf(seat);
    if (!desk.isBot(seat)) return tilesForAbsent(values);

    const keepsHand = canExchange(kind, []) && missingToWin(values, hand.winRules) <= GOOD_HAND_DISTANCE;
    return keepsHand ? [] : tilesToGive(values);
  }

  handleRequest(seat: Seat, bytes: Uint8Array): void {
    const answer = requests.readRequest(requests.HUAN_SAN_Z, bytes);
    if (!answer?.isHuan) return;
    const { isHuan: choice, chuPai1, chuPai2, chuPai3 } = answer;
    this.submit(seat, choice === KEEPS ? [] : [chuPai1, chuPai2, chuPai3]);
  }

  /** Gives away the tiles that a player has chosen, if they have them and the rules allow it. */
  submit(seat: Seat, values: number[]): void {
    const isHeld = tilesWith(handOf(this.table.hand.board.seats[seat]!), values).length === values.length;
    if (isHeld && canExchange(this.table.exchangeRules.kind, values)) this.question?.submit(seat, values);
  }

  /** Passes the chosen tiles on to other players, and shows each player what they gave and got. */
  private passTiles(next: () => void): void {
    const { table, givenTiles } = this;
    this.die = table.exchangeRules.die ?? 1 + randomBelow(6);

    const givers = table.seats.filter((seat) => givenTiles.get(seat)!.length);
    const out = table.seats.map((seat) => givenTiles.get(seat)!);
    exchangeTiles(table.hand.board, { siteArr: givers, saiZi: this.die, out });
    this.isOver = true;

    for (const seat of table.seats) this.showExchange(seat, givers);
    table.waitForAll(bloodMessages.HUAN_SAN_Z_ANI, EXCHANGE_TIME, next);
  }

  /** Shows a player which tiles they gave and got. `givers` are the players who took part in the exchange. */
  private showExchange(seat: Seat, givers: Seat[]): void {
    // Players who keep their hand don't get tiles from anybody.
    const giver = givers.find((other) => receiverOf(other, this.die, givers) === seat);
    const [ruPai1, ruPai2, ruPai3] = giver === undefined ? [] : this.givenTiles.get(giver)!;
    const tiles = { ...this.tilesGivenBy(seat), ruPai1, ruPai2, ruPai3 };

    const exchange = { changeProcess: EXCHANGE_DONE, siteArr: givers, saiZi: this.die, ...tiles };
    this.table.sendTo(seat, bloodMessages.HUAN_SAN_Z_ANI, exchange);
  }

  private tilesGivenBy(seat: Seat) {
    const [chuPai1, chuPai2, chuPai3] = this.givenTiles.get(seat) ?? [];
    return { chuPai1, chuPai2, chuPai3 };
  }

  /** What a player who reconnects gets: the tiles that they give away, or a recommendation if they have to choose. */
  stateFor(seat: Seat) {
    const mustChoose = this.question?.isOpen(seat);
    const [tuijianPai1, tuijianPai2, tuijianPai3] = mustChoose ? tilesToGive(this.table.hand.valuesOf(seat)) : [];
    const changeProcess = this.isOver ? EXCHANGE_DONE : EXCHANGE_OPEN;
    return { changeProcess, ...this.tilesGivenBy(seat), tuijianPai1, tuijianPai2, tuijianPai3 };
  }

  /** What everybody knows about a player's choice. */
  choiceOf(seat: Seat): number {
    const givenTiles = this.givenTiles.get(seat);
    if (!givenTiles) return UNDECIDED;
    return givenTiles.length ? GIVES : KEEPS;
  }

  /** The exchange in the format of recorded hands. */
  get record() {
    const given = this.table.seats.map((playerSite) => ({ playerSite, ...this.tilesGivenBy(playerSite) }));
    return { huanszTouzi: this.die, given };
  }
}
