import { expect } from 'vitest';
import { MahjongDesk } from '../localhall/mahjong/MahjongDesk.ts';
import { PayingDesk } from '../localhall/mahjong/PayingDesk.ts';
import type { SharedQuestion } from '../localhall/SharedQuestion.ts';
import { ZodiacDesk } from '../localhall/zodiac/ZodiacDesk.ts';
import { globalData } from '../src/core/state/GlobalData.ts';
import { tableClient } from '../src/core/state/openTable.ts';
import type { Vec2 } from '../src/engine/math.ts';
import { hub } from '../src/hub.ts';
import { mjClientBase } from '../src/table/client/mjClientBase.ts';
import { autoPlayOption, type Offer, type Option } from '../src/table/client/offer.ts';
import { GameDesk } from '../src/table/desk/GameDesk.ts';
import { hideWindows } from '../src/ui/forms/hideWindows.ts';
import { tap } from './fakeFinger.ts';
import { Interruptions } from './interruptions.ts';
import { visibleThings } from './screen.ts';
import { serverGame } from './serverGame.ts';
import type { WholeClient } from './wholeClient.ts';

/** The windows that open at the end of a hand: in most games, in battle rooms and in tournaments. */
const SETTLEMENTS = ['uiGamediss', 'uiGamebgbjgdiss', 'MatchGameWaitingDialog'] as const;
/** How long until offers have opened in front of the settlement, in milliseconds. */
const OFFER_TIME = 6000;
/**
 * The number of tiles left, which isn't compared after the end of the hand: tiles that are turned up after a win come
 * from the wall, too, but only a restored table counts them.
 */
const TILES_LEFT = 'GameDesk/leftNum/';
/** How long a restored table may take to lay all hands open and show the last payment again, in seconds. */
const MAX_REVEAL_TIME = 15;

/** A hand of mahjong in which the player is interrupted whenever the server waits for them. */
export class InterruptedHand {
  readonly interruptions: Interruptions;
  /** The number of the player's turns so far. */
  private turns = 0;
  /** Settles the hand. Set while all hands lie open. */
  private settle?: () => void;

  /** `listThings` replaces the function that lists what is visible. */
  constructor(
    private readonly client: WholeClient,
    listThings = visibleThings,
  ) {
    const listComparedThings = () => {
      const things = listThings();
      return this.settle ? things.filter((thing) => !thing.includes(TILES_LEFT)) : things;
    };
    this.interruptions = new Interruptions(client, () => this.serverState, listComparedThings);
  }

  get table(): mjClientBase {
    return tableClient(mjClientBase);
  }

  private get desk(): MahjongDesk | undefined {
    return serverGame(this.client.desk, MahjongDesk);
  }

  /** The moves that the table offers to the player, or null. */
  get offer(): Offer | null {
    return this.table.offer.offer;
  }

  /** The desk's latest questions that several players can be asked at once. They may have been answered. */
  private get sharedQuestions(): SharedQuestion<unknown>[] {
    const { desk } = this;
    const cardQuestion = desk instanceof ZodiacDesk ? desk.cards : undefined;
    return [desk?.sharedQuestion, cardQuestion].filter((question) => !!question);
  }

  /** The question that the player has to answer together with others, such as which suit to give up. */
  private get choice(): SharedQuestion<unknown> | undefined {
    return this.sharedQuestions.find((question) => question.isOpen(globalData.mySite));
  }

  /**
   * The state of the hand as text. Undefined while the server waits until all players have seen something, such as a
   * payment, because the hand then goes on during the interruption.
   */
  private get serverState(): string | undefined {
    const { desk, sharedQuestions } = this;
    // The next draw is delayed until a win was paid, but a restored table already contains it.
    const isDrawDelayed = desk instanceof PayingDesk && desk.delayedReports.length > 0;
    if (!desk || desk.stepBarrier.isWaiting || isDrawDelayed) return undefined;

    const questionStates = sharedQuestions.map((question) => [question.askedAt, question.isOpen(globalData.mySite)]);
    return JSON.stringify([desk.hand.board, questionStates]);
  }

  isOver(): boolean {
    return SETTLEMENTS.some((name) => hub.uiManager.getUIVisible(name));
  }

  /** Plays until the settlement is open. */
  async play(): Promise<void> {
    await this.waitForQuestion();
    this.delaySettlement();
    for (; !this.isOver(); await this.waitForQuestion()) {
      if (this.settle) await this.interruptEnd(this.settle);
      else if (this.choice) await this.interruptChoice(this.choice);
      else await this.interruptTurn();
    }

    await this.client.time.pass(OFFER_TIME);
    await this.interruptions.checkDroppedConnection();
    expect(this.interruptions.comparisons, 'comparisons after interruptions of this hand').toBeGreaterThan(0);
  }

  /** Keeps the server from settling the hand until it has been interrupted, as if another player were still looking. */
  private delaySettlement(): void {
    const { desk } = this.client;
    if (!desk) return;
    const endHand = desk.endHand.bind(desk);
    desk.endHand = (scores) => {
      this.settle = () => endHand(scores);
    };
  }

  /** Interrupts the player while all hands lie open, before the settlement. */
  private async interruptEnd(settle: () => void): Promise<void> {
    await this.interruptions.check('while all hands lie open', MAX_REVEAL_TIME);
    this.settle = undefined;
    settle();
  }

  /** Waits until the player has to choose or to move, or until the hand is over. */
  async waitForQuestion(): Promise<void> {
    const isAsked = () => {
      hideWindows('uigameguidepop', 'uigamepopui');
      if (hub.uiManager.getUIVisible('uigameBigHu')) hub.uiManager.get_loaded_ui('uigameBigHu')!.openSettlement();

      const hasMoves = !!this.desk?.hand.openChoices.size;
      // If auto-play has made the choices before the first turn, it is switched off here.
      if (hasMoves && this.table.data.trusteeshipState) this.table.cmd_506(0);
      return this.isOver() || this.settle || this.choice || (hasMoves && this.offer);
    };
    await this.interruptions.waitUntil('a question', isAsked, 300);
  }

  /** Interrupts the player while all players choose, and again while only the others do. */
  private async interruptChoice(choice: SharedQuestion<unknown>): Promise<void> {
    choice.stop();
    await this.interruptions.check('while everybody chooses');

    const { mySite } = globalData;
    choice.startTimer(mySite);
    await this.client.until('the own choice', () => !choice.isOpen(mySite));
    await this.interruptions.check('while the others still choose');

    for (const seat of choice.seats) if (choice.isOpen(seat)) choice.startTimer(seat);
    await this.client.until('all choices', () => !choice.askedAt);
  }

  private async interruptTurn(): Promise<void> {
    // The player can already be asked while an earlier win is still being shown.
    await this.client.until('the end of earlier moves', () => this.table.queue.currentId === null);
    // A restored table accepts touches even if the previous one didn't, so only every other turn is interrupted.
    if (this.turns++ % 2) await this.interruptions.check('in the player’s turn');
    const options = this.offer?.optArr;
    if (options) await this.touch(autoPlayOption(options) ?? options[0]!);
  }

  /**
   * Makes a move as players do: with a tap on its button or, if it has none, with two taps on the tile. A discard that
   * could be a mistake has to be confirmed or repeated.
   */
  private async touch(option: Option): Promise<void> {
    const { offer } = this;
    await this.client.until('the page', () => !globalData.isInBackground);
    // Right after a tap, buttons ignore the next ones.
    for (let taps = 0; taps < 30 && this.offer === offer; taps++) {
      const question = hub.uiManager.getUIVisible('UiHallTip') && hub.uiManager.get_loaded_ui('UiHallTip');
      const point = question ? question.btnok.worldPosition : (this.buttonFor(option) ?? this.tileFor(option));
      if (point) tap(point.x, point.y);
      await this.client.time.pass(100);
    }

    expect(this.offer, `the answer ${option.operCode}`).not.toBe(offer);
  }

  private buttonFor(option: Option): Vec2 | undefined {
    const panel = hub.uiManager.get_loaded_ui('UiGameOper');
    return panel?.notes.get(option)?.node.parent?.worldPosition;
  }

  /** Where the tile for a move is; null while it is moving, and for wins that are made automatically. */
  private tileFor({ paiArr: [tile] }: Option): Vec2 | null {
    if (!tile) return null;

    const { board } = this.table.data;
    const { tiles, handCamera } = this.table.gameDesk.node.component(GameDesk)!;
    const { drawn, hand } = board.seats[globalData.mySite]!;
    const ownTile = [...drawn, ...hand].find(({ value }) => value === tile.paiVal)!;
    const pose = tiles.poseOf(ownTile);
    return pose && handCamera.toInterface(pose);
  }
}
