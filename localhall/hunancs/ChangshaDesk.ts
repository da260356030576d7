import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { readRequest } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { requests } from '../../src/variants/hunancs/messages.ts';
import { RaisingDesk } from '../mahjong/RaisingDesk.ts';
import { birdsOf, resultOf } from './birds.ts';
import type { ChangshaHand } from './ChangshaHand.ts';

const { OPT_HU, OPT_GUO } = Opt_Enum_MJ;
/** Seconds for what is shown. */
const LIMIT = 14;
const [SEATS, SWAPPED, SHOWN, SEA, OPENED, FIRST] = [104, 103, 303, 305, 306, 310];
const YES = { [SEA]: 2, [FIRST]: 1 };

export class ChangshaDesk extends RaisingDesk {
  declare hand: ChangshaHand;

  /** Before the first hand the players change their seats. */
  protected override seatAll(): void {
    if (!this.desk.isFirst) {
      super.seatAll();
      return;
    }
    const { players, plan, id } = this.desk;
    const seated = (shift: number) =>
      players.map((_, site) => ({ uid: players[(site + shift) % players.length], site }));
    this.sendAll(SEATS, { gameId: plan.gameId, deskId: id, playerArr: seated(1) });
    this.sendAll(SWAPPED, { touzArr: [3, 4], playerArr: seated(0) });
  }

  // ---- before the first discard

  protected override begin(): void {
    this.askInTurn(this.hand.firstWinners());
  }

  private askInTurn([seat, ...others]: Seat[]): void {
    if (seat === undefined) {
      super.begin();
      return;
    }
    const next = () => this.askInTurn(others);
    this.hand.askFirst(seat, (isShown) => (isShown ? this.showFirst(seat, next) : next()));
    this.askAll();
  }

  private showFirst(to: Seat, next: () => void): void {
    const dice = this.hand.throwDice();
    const birds = birdsOf(dice, to);
    this.await(SHOWN, LIMIT, () => {
      this.pay({ code: SHOWN, to, scores: resultOf({ winner: to, from: null, times: 1 }, birds), name: '', times: 1 });
      this.hand.hideFirst(to);
      next();
    });
    this.hand.showFirst(
      to,
      dice,
      birds.map(({ length }) => length),
    );
  }

  // ---- questions

  /** Nobody is asked before all have seen what was opened. */
  protected override askAll(): void {
    if (!this.hand.isOpening) {
      super.askAll();
      return;
    }
    this.hand.isOpening = false;
    this.await(OPENED, LIMIT, () => this.askAll());
  }

  protected override sendOffer(seat: Seat): void {
    const question = this.hand.questionOf(seat);
    if (question) this.sendTo(seat, question[0], question[1]);
    else super.sendOffer(seat);
  }

  override hear(seat: Seat, id: number, bytes: Uint8Array): void {
    if (id !== SEA && id !== FIRST) {
      super.hear(seat, id, bytes);
      return;
    }
    const request = readRequest(id, bytes, requests) as { opt?: number; piao?: number } | null;
    const isYes = (request?.opt ?? request?.piao) === YES[id];
    if (request && this.hand.questionOf(seat)?.[0] === id) this.take(seat, isYes ? id : OPT_GUO, []);
  }

  // ---- the end

  /** The birds have said how often the win counts. */
  protected override tellWin(scores: number[]): string[] {
    const { outcome, raises, birds } = this.hand;
    const { winner, kinds, times } = outcome!;
    if (winner === null) return scores.map(() => '');
    const won = resultOf({ ...outcome!, winner }, birds, raises);
    const names = kinds.map(({ name }) => name).join(' ');
    const texts = won.map((_, seat) => (seat === winner ? `${names}:${times}分` : ''));
    const scoreArr = texts.map((strContent, pSite) => ({ pSite, strContent }));
    this.sendAll(302, { zhuangSite: this.hand.banker, scoreArr, fen: won });
    this.pay({ code: OPT_HU, to: winner, scores: won, name: '', times });
    return texts;
  }
}
