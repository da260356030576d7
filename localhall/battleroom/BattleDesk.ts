import { cardOf, convertSuit, faceOf } from '../../src/battleroom/net/cards.ts';
import type { ReceivedMessage } from '../../src/battleroom/net/frames.ts';
import { AUTO_PLAY, KONG_CODES, MOVE, MOVE_BY_CODE } from '../../src/battleroom/net/moves.ts';
import {
  type BattleContent,
  type BattleDraft,
  type BattleMessageName,
  battleServer,
} from '../../src/battleroom/net/schema.ts';
import { getArrThree } from '../../src/battleroom/rules/recommend.ts';
import type { Win } from '../../src/battleroom/table/crazyHours.ts';
import { battle } from '../../src/battleroom/table/messages.ts';
import type { Pay, Reason } from '../../src/battleroom/table/payments.ts';
import { clock, type Stop } from '../../src/engine/clock.ts';
import { SuitProgress } from '../../src/table/blood/messages.ts';
import { ANY_THREE } from '../../src/table/blood/swapKinds.ts';
import { handOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId, MessageOf } from '../../src/table/protocol/TableMessages.ts';
import { SEATS } from '../mahjong/BloodDesk.ts';
import type { Payment } from '../mahjong/BloodHand.ts';
import { FlowDesk } from '../mahjong/FlowDesk.ts';
import type { Choice } from '../mahjong/Hand.ts';
import type { ExchangeRules } from '../mahjong/TileExchange.ts';
import { seconds } from '../Players.ts';
import type { BattleHand } from './BattleHand.ts';
import { CHOICE_SECONDS, type DeskContext, drawMessage, toBattleMessages } from './battleMessages.ts';
import { idOf, personOf } from './battlePlayers.ts';
import { ItemsAtWork } from './ItemsAtWork.ts';
import { sendToBattler } from './links.ts';
import { finalCheckOf, isWin, mergePayments, PASSED_ON, reasonOf } from './payments.ts';
import { type Tips, tipsFor } from './tips.ts';
import { beginnerAt } from './wall.ts';
import { STATES, type TableState, wholeTable } from './wholeTable.ts';

const { OPT_CHU_PAI } = Opt_Enum_MJ;

/**
 * How long the hand pauses after each message, in seconds. The pauses are fixed, because clients in the battle rooms
 * never confirm that they have shown a message.
 */
const PAUSES: Record<number, number | undefined> = {
  [battle.OPT_FA_PAI]: 3,
  [battle.HUAN_SAN_Z_ANI]: 3,
  [battle.GIVEN_UP_SUITS]: 1.5,
  [battle.WIN_EFFECTS_INDEX]: 1.5,
  [battle.SHOWN_REQUEST]: 2,
  [battle.OPT_DAOPAI]: 2,
  [battle.CARD_CHOSEN]: 1.5,
  [battle.CRAZY_DRAWS]: 1.5,
  [battle.CRAZY_WINS]: 5,
};
const DEFAULT_PAUSE = 0.5;
/** With this dice result, tiles are exchanged with the player opposite. */
const ACROSS = 3;

/**
 * The desk of a blood battle in which winners play on. It translates the game into the messages of the battle rooms.
 */
export class BattleDesk extends FlowDesk {
  declare hand: BattleHand;
  override readonly exchangeRules: ExchangeRules = {
    // The battle rooms have no message for a player who exchanges no tiles.
    kind: ANY_THREE,
    // Each client recommends which tiles to give away. These are also given away if the player doesn't choose in time.
    tilesForAbsent: (values) => getArrThree(values.map((value) => cardOf(value))).map(faceOf),
    die: this.isFirstHand ? ACROSS : undefined,
  };
  /** Has no initial value, because the base class already sets it before the fields of this class are initialized. */
  declare private stopPause: Stop | undefined;
  /** Empty because the battle rooms delay draws themselves, in `unreportedDraws`. */
  protected override readonly nextTurnIds = [];
  /** Wins on the same tile, to be reported together. */
  private readonly unreportedWins: { pid: number; huCard: number; provider: number; iscopy: boolean }[] = [];
  /**
   * For each seat, the draw that its player doesn't know of yet. It is reported after the payments for the last move, and
   * the player who has drawn also receives their possible moves with it.
   */
  private readonly unreportedDraws = new Map<Seat, BattleDraft<'S2c_Deal_hzmj'>>();
  /** The seat that discards first; null once the players have been notified. */
  private unreportedFirstSeat: Seat | null = null;
  /** All payments so far. */
  private readonly flow: (Reason & { gold: number; providers: object[] })[] = [];
  private readonly items = new ItemsAtWork(this.desk.hall);
  private areHandsOpen = false;
  /** The deadline for answering the last question, in seconds. */
  private deadline = 0;

  /** Clients never confirm a message, so the hand only pauses for a fixed time. */
  override waitForAll(id: number, _seconds: number, onDone: () => void): void {
    this.stopPause?.();
    this.stopPause = clock.after(1000 * (PAUSES[id] ?? DEFAULT_PAUSE), onDone);
  }

  /** Waits until clients have had time to show the message with this id, see `PAUSES`. */
  protected pauseAfter(id: number): Promise<void> {
    return new Promise((resolve) => this.waitForAll(id, 0, resolve));
  }

  override stop(): void {
    this.stopPause?.();
    super.stop();
  }

  // ---- messages to the players

  /** The players' ids in the battle rooms, by seat. */
  protected get ids(): number[] {
    return this.desk.players.map(idOf);
  }

  /** Whether a player plays their first hand, for which the tiles are arranged. */
  protected get isFirstHand(): boolean {
    return beginnerAt(this.desk) !== undefined;
  }

  protected get deskContext(): DeskContext {
    const { hand, exchange, desk, ids } = this;
    const [room = 1, ...good] = desk.plan.rule;
    const isGood = good.map(Boolean);
    return { hand, given: exchange.givenTiles, room, isGood, ids, personOf: (seat) => this.personOf(seat) };
  }

  private personOf(seat: Seat) {
    return personOf(this.desk.hall, this.desk.players[seat]!, this.coinsOf(seat));
  }

  /** Sends nothing to players who have left, because they may already sit at another table. */
  protected write<Name extends BattleMessageName>(seat: Seat, name: Name, body: BattleDraft<Name>): void {
    if (!this.desk.isBot(seat)) sendToBattler(this.desk.hall, this.desk.players[seat]!, name, body);
  }

  protected broadcastMessage<Name extends BattleMessageName>(name: Name, body: BattleDraft<Name>): void {
    for (const seat of SEATS) this.write(seat, name, body);
  }

  protected override sendRedacted(id: MessageId, message: any, to?: Seat): void {
    if (id === battle.OPT_HU) this.addWin(message);
    super.sendRedacted(id, message, to);
  }

  /**
   * Translates a message of the game and sends it to a player. Who discards first, and who has drawn a tile, is only
   * stored, so that it can be sent together with the possible moves.
   */
  override sendTo(viewer: Seat, id: MessageId, message: any): void {
    if (!this.desk.hasViewer(viewer)) return;

    // Doesn't reveal the hands a second time. They are already open if players had to pay at the end, for example
    // because their hand wasn't ready.
    const areHandsKnown = id === battle.OPT_DAOPAI && this.areHandsOpen;
    if (areHandsKnown) return;

    // Wins on the same tile are reported together, before the first message of another kind.
    const isWinReport = id === battle.OPT_HU;
    if (!isWinReport) this.sendWins();

    const startsChoice = id === battle.HUAN_SAN_Z || message.dqProcess === SuitProgress.ask;
    if (startsChoice) this.deadline = seconds() + CHOICE_SECONDS;

    const namesFirstPlayer = id === battle.OPT_ZHUANGCHU_PAI;
    if (namesFirstPlayer) {
      this.unreportedFirstSeat = message.pSite;
      return;
    }

    if (id === battle.OPT_MO_PAI) {
      this.unreportedDraws.set(viewer, drawMessage(this.deskContext, viewer, message));
      return;
    }

    // Reports the drawn tile first. If a player gives up the hand, the server discards that tile at once, so the client
    // may not know it yet.
    const isAboutDrawer = this.unreportedDraws.get(viewer)?.accepter === this.ids[message.pSite];
    if (isAboutDrawer) this.sendDraw(viewer);
    for (const [name, body] of toBattleMessages(this.deskContext, viewer, id, message)) this.write(viewer, name, body);
  }

  private addWin({ pSite, paiArr }: MessageOf<typeof battle.OPT_HU>): void {
    const { ids } = this;
    const { paiVal, paiOwner } = paiArr[0]!;
    const provider = paiOwner === pSite ? 0 : ids[paiOwner]!;
    const huCard = cardOf(paiVal, paiOwner);
    const isCopy = this.unreportedWins.length > 0;
    this.unreportedWins.push({ pid: ids[pSite]!, huCard, provider, iscopy: isCopy });
  }

  /** Reports the wins that the players don't know yet, if any. */
  private sendWins(): void {
    const wins = this.unreportedWins.splice(0);
    if (!wins.length) return;
    this.broadcastMessage(battleServer.S2c_Gamer_win, { provider: wins[0]!.provider, huData: wins });
  }

  /** Reports the last draw to a player, unless they already know of it. */
  private sendDraw(seat: Seat, tip: Tips = []): void {
    const draw = this.unreportedDraws.get(seat);
    this.unreportedDraws.delete(seat);
    if (draw) this.write(seat, battleServer.S2c_Deal_hzmj, { ...draw, tip });
  }

  /**
   * Notifies all players of who discards first, unless they already know. Only the player who discards first also
   * receives the possible moves.
   */
  private sendFirstSeat(tip: Tips = []): void {
    const firstSeat = this.unreportedFirstSeat;
    if (firstSeat === null) return;

    this.unreportedFirstSeat = null;
    const commonFields = { play_p: this.ids[firstSeat], surplus_card: this.hand.tilesLeft };
    for (const seat of SEATS) {
      this.write(seat, battleServer.S2c_Begin_releaseCard, { ...commonFields, tip: seat === firstSeat ? tip : [] });
    }
  }

  // ---- questions

  /** Players are shown how long they can choose, so the hand waits no longer than that. */
  protected override get sharedAnswerSeconds(): number {
    return CHOICE_SECONDS;
  }

  /**
   * How long the hand waits for a move, in seconds. Players are shown one second less, because their answers take time
   * to arrive.
   */
  protected override get answerSeconds(): number {
    return CHOICE_SECONDS + 1;
  }

  /**
   * Also turns auto-play on, because the clients of the battle rooms leave that to the server. Otherwise, everybody would
   * wait in each of the player's turns.
   */
  protected override answerForSlowPlayer(seat: Seat): void {
    if (this.isConnected(seat)) this.setAutoPlay(seat, true);
    super.answerForSlowPlayer(seat);
  }

  /**
   * Sends a player their possible moves. If they don't know yet who begins, or which tile they have drawn, the message
   * that reports this also contains the moves.
   */
  protected override sendOffer(seat: Seat): void {
    this.sendWins();
    this.deadline = seconds() + CHOICE_SECONDS;

    // The desk moves for players in auto-play. Their clients would pass up the first win on another player's discard, and
    // discard the drawn tile whenever a kong is possible. After the first win, clients take every further win.
    const isMovedByDesk = this.autoPlayStates[seat] && !this.hand.hasWon(seat);
    if (isMovedByDesk) return;

    const choices = this.hand.openChoices.get(seat)!;
    const tip = tipsFor(seat, choices);

    // The client of a player who has already won moves automatically. It still needs the possible moves, because
    // otherwise it would discard a tile with which the player wins again.
    const playsForWinner = this.playsFor(seat) && !this.autoPlayStates[seat];
    if (playsForWinner) {
      this.sendDraw(seat, tip);
      return;
    }

    const isFirstSeatUnknown = this.unreportedFirstSeat !== null;
    const isDrawUnknown = this.unreportedDraws.get(seat)?.accepter === this.ids[seat];
    const mustDiscard = choices.some(({ code }) => code === OPT_CHU_PAI);
    const hasOtherMoves = choices.some(({ code }) => code !== OPT_CHU_PAI);
    if (isFirstSeatUnknown) this.sendFirstSeat(tip);
    else if (isDrawUnknown) this.sendDraw(seat, tip);
    // The player has reconnected between the draw and this question, so the table that they got already contains the
    // tile. No other message offers a kong or a win in the player's own turn.
    else if (mustDiscard && hasOtherMoves) this.sendWholeTable(seat);
    else if (mustDiscard) this.write(seat, battleServer.S2c_ReleaseCard_complete, { pid: this.ids[seat] });
    else this.write(seat, battleServer.S2c_Tip, { tip });
  }

  protected override askForMoves(): void {
    super.askForMoves();
    // Notifies the players who aren't offered a move, too: of wins, of the tile that they have drawn, and of who
    // discards first.
    this.sendWins();
    for (const seat of SEATS) this.sendDraw(seat);
    this.sendFirstSeat();
  }

  // ---- coins

  /** All penalties of the same kind are shown together. The client receives a separate settlement for each of them. */
  protected override canPayTogether([other]: readonly Payment[], payment: Payment): boolean {
    const penalty = finalCheckOf(payment);
    return penalty > 0 && penalty === finalCheckOf(other!);
  }

  /**
   * Transfers the coins for wins on the same tile, for a kong, or for penalties of the same kind after the last tile,
   * such as for hands that aren't ready. All hands are revealed before these penalties.
   */
  protected override payAll(payments: readonly Payment[], next: () => void): void {
    const [firstPayment] = payments as [Payment];
    const penalty = finalCheckOf(firstPayment);
    if (penalty && !this.areHandsOpen) this.sendAllHands();

    // The play continues after a pause, which begins now.
    this.waitForAll(battle.SHOWN_REQUEST, DEFAULT_PAUSE, next);
    this.sendWins();

    const { ids } = this;
    const reasons = payments.map((payment) => this.reasonFor(payment));
    const settlements = this.settlePayments(payments);
    const losers = ids.filter((_, seat) => payments.some(({ scores }) => scores[seat]! < 0));

    if (penalty) this.broadcastMessage(battleServer.S2c_Effect_appear, { pids: losers, eff_type: penalty });
    // The discarder of a winning tile may have to pass on to the winner what they were paid for a kong.
    const isKongPaymentPassedOn = reasons[0]!.ioType === PASSED_ON;
    if (isKongPaymentPassedOn) this.broadcastMessage(battleServer.S2c_Call_other, { provider: losers[0] });
    this.broadcastMessage(battleServer.S2c_PIOShift, { IOChange: reasons });

    if (penalty) {
      // Several players may have to pay several others. Separate settlements say who has paid whom.
      this.broadcastMessage(battleServer.S2c_crazy_wlResult, { currencys_list: settlements });
      return;
    }

    const changes = settlements.flatMap(({ currencys }) => currencys);
    this.broadcastMessage(battleServer.S2c_WlResult, { currencys: mergePayments(changes) });
  }

  /**
   * Returns why a player is paid. The multiplier of a win doesn't include the winner's card: this multiplies the stake,
   * and what it adds is shown separately.
   */
  private reasonFor(payment: Payment): Reason {
    const reason = reasonOf(payment, this.ids);
    if (!isWin(payment)) return reason;
    return { ...reason, multiple: reason.multiple / this.hand.raises[payment.to]! };
  }

  /** Settles payments that are shown together, with a separate result for each. */
  private settlePayments(payments: readonly Payment[]) {
    return payments.map((payment, index) => ({ currencys: this.settlePayment(payment, payments.slice(index + 1)) }));
  }

  /**
   * Transfers the coins of one payment, and remembers it for players who reconnect. Returns what each player involved
   * has received or paid. `laterPayments` are settled next, with the same coins.
   */
  private settlePayment(payment: Payment, laterPayments: readonly Payment[]): Partial<Pay>[] {
    const changes: Partial<Pay>[] = [];
    const sums = this.transferCoins([payment], laterPayments);
    for (const [seat, sum] of sums.entries()) {
      if (sum) changes.push(this.applyItems(seat, sum, isWin(payment)));
    }

    const reason = this.reasonFor(payment);
    const { p_id: receiver } = reason;
    const received = changes.find(({ p_id }) => p_id === receiver);
    // Players whose loss is covered by insurance pay nothing, so they are left out.
    const paid = changes.filter(({ p_id, gold_num }) => p_id !== receiver && gold_num);
    this.flow.push({
      ...reason,
      gold: received?.gold_num ?? 0,
      providers: paid.map(({ p_id, gold_num }) => ({ id: p_id, gold: -gold_num! })),
    });

    return changes;
  }

  /**
   * Applies the player's items, which can change what they gain or lose by a win. `sum` is the amount without these
   * items. Returns the result in the format in which clients receive it.
   */
  private applyItems(seat: Seat, sum: number, isForWin: boolean): Partial<Pay> {
    const { desk, hand, ids } = this;
    const player = desk.isBot(seat) ? undefined : desk.hall.players.find(desk.players[seat]!);
    const change = player && isForWin ? this.items.change(player, sum) : { gold_num: sum };
    // The totals already include `sum`, so only the difference is added.
    this.totals[seat]! += change.gold_num! - sum;

    const result: Partial<Pay> = { ...change, p_id: ids[seat] };
    const isWinner = isForWin && sum > 0;
    if (!isWinner) return result;

    // How much of the win the player owes to a card that multiplies the stake.
    const sumWithoutCard = Math.floor(sum / hand.raises[seat]!);
    const gainByCard = sum - sumWithoutCard;
    return gainByCard ? { ...result, extra_gold_double: gainByCard } : result;
  }

  /** Sends the current coins of all players. */
  protected broadcastBalances(): void {
    const all_player_gold = this.ids.map((id, seat) => ({ id, gold: this.coinsOf(seat) }));
    this.broadcastMessage(battleServer.S2c_Game_coin, { all_player_gold });
  }

  // ---- the end of the hand

  private sendAllHands(): void {
    this.areHandsOpen = true;
    this.broadcastMessage(battleServer.S2c_Push_cards, this.allHands());
  }

  private allHands() {
    const hands = this.hand.board.seats.map((seatTiles, seat) => {
      return { id: this.ids[seat], hand: handOf(seatTiles).map(({ value }) => cardOf(value, seat)) };
    });
    return { hands };
  }

  protected showBalances(next: () => void): void {
    this.broadcastBalances();
    next();
  }

  // ---- the crazy hours: the last phase of a hand, in which players win automatically

  protected playCrazyHours(next: () => void): void {
    // The wall is empty afterwards, so only the last payments are left.
    if (this.hand.isCrazy && !this.hand.outcome) void this.playCrazyRounds(() => this.makePayments(next));
    else next();
  }

  private async playCrazyRounds(onDone: () => void): Promise<void> {
    this.sendWins();
    this.broadcastMessage(battleServer.S2c_Start_crazy_hours, {});
    await this.pauseAfter(battle.CRAZY_HOURS_STARTED);

    for (let round = this.hand.playCrazyRound(); round; round = this.hand.playCrazyRound()) {
      const draws = round.draws.map(({ site, value }) => {
        return { accepter: this.ids[site], card: cardOf(value, site), surplus_card: this.hand.tilesLeft };
      });
      this.broadcastMessage(battleServer.S2c_Crazy_Deal_hzmj, { deal_hzmjs: draws });

      const hasWins = round.wins.length > 0;
      if (hasWins) this.payCrazyWins(round.wins);
      await this.pauseAfter(hasWins ? battle.CRAZY_WINS : battle.CRAZY_DRAWS);
    }

    onDone();
  }

  /** Reports the wins of a round, and transfers the coins for them. */
  private payCrazyWins(wins: readonly Win[]): void {
    const { ids } = this;
    const players_hu = wins.map(({ site: winner, from, value, isCopy }) => {
      const isSelfDrawn = from === winner;
      const winData = { pid: ids[winner], huCard: cardOf(value, from), iscopy: isCopy };
      return { provider: isSelfDrawn ? 0 : ids[from], huData: [winData] };
    });
    this.broadcastMessage(battleServer.S2c_Crazy_players_hu, { players_hu });

    // Empties the hand's list of payments that are still to be made.
    const payments = this.hand.payments.splice(0);
    const reasons = payments.map((payment) => this.reasonFor(payment));
    const currencys_list = this.settlePayments(payments);

    this.broadcastMessage(battleServer.S2c_PIOShift, { IOChange: reasons });
    this.broadcastMessage(battleServer.S2c_crazy_wlResult, { currencys_list });
  }

  // ---- messages from the players

  handleBattleMessage(seat: Seat, { name, message }: ReceivedMessage): void {
    if (name === battleServer.C2s_Trusteeship_msg) this.handleAutoPlay(seat, message.isentrust === AUTO_PLAY.on);
    else if (name === battleServer.C2s_Exchange_card) this.exchange.submit(seat, message.cards.map(faceOf));
    else if (name === battleServer.C2s_Select_lack) this.submitSuit(seat, convertSuit(message.lack));
    else if (name === battleServer.C2s_Action) this.handleAction(seat, message);
  }

  private handleAutoPlay(seat: Seat, isOn: boolean): void {
    this.setAutoPlay(seat, isOn);
    // During auto-play, the player wasn't offered their possible moves.
    if (!isOn && this.hand.openChoices.has(seat)) this.sendOffer(seat);
  }

  private handleAction(seat: Seat, { op, actioncard }: BattleContent<'C2s_Action'>): void {
    const choices = this.hand.openChoices.get(seat);
    const choice = choices?.find((option) => matchesAction(option, op, actioncard));
    if (choice) this.handleAnswer(seat, choice.code, choice.tiles);
    // An answer that comes too late gets no reply.
    else if (choices) this.write(seat, battleServer.S2c_Gamer_releaseCard, { pid: this.ids[seat], isErr: true });
  }

  protected override sendWholeTable(viewer: Seat): void {
    this.sendWins();
    this.unreportedDraws.delete(viewer);
    const isDealt = this.hand.board.seats.some(({ hand }) => hand.length);
    if (!isDealt) this.sendTo(viewer, common.OPT_INIT, {});
    else this.write(viewer, battleServer.S2c_Skill_release, this.wholeTableFor(viewer));

    const areHandsRevealed = this.areHandsOpen || this.stage === 'over';
    if (areHandsRevealed) this.write(viewer, battleServer.S2c_Push_cards, this.allHands());
  }

  /**
   * What the players are doing, for a player who reconnects. Empty while they only watch something before the first
   * discard, such as the exchange. Otherwise, the player would be asked for a suit too early, and their answer ignored.
   */
  private get roomState(): TableState {
    if (this.hand.hasBegun) return STATES.play;
    if (!this.sharedQuestion?.askedAt) return '';
    return this.exchange.isOver ? STATES.suits : STATES.exchange;
  }

  /** The whole table, as this player sees it. */
  wholeTableFor(viewer: Seat) {
    const whole = wholeTable(this.deskContext, viewer, this.roomState, this.autoPlayStates);
    return { ...whole, time: this.deadline, IOChange: this.flow };
  }
}

/**
 * True if a possible move (`code` and `tiles`) is the one that the player's message requests. `op` is the kind of move
 * in the format of the battle rooms, and `card` contains its tiles.
 */
function matchesAction({ code, tiles }: Choice, op: number, card: BattleContent<'C2s_Action'>['actioncard']): boolean {
  if (MOVE_BY_CODE[code] !== op) return false;

  if (op === MOVE.discard) {
    const discardedTile = faceOf(card?.card ?? 0);
    return tiles[0] === discardedTile;
  }

  if (op === MOVE.kong) {
    const kong = card?.gang;
    if (!kong || KONG_CODES[kong.type] !== code) return false;
    const requestedTiles = [...kong.cards, kong.card].map(faceOf);
    return tiles.toSorted().join() === requestedTiles.sort().join();
  }

  return true;
}
