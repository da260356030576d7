import { THINKING_TIMES } from '../../core/constants/thinkingTimes.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { countDownByClock } from '../../engine/countDown.ts';
import { hub } from '../../hub.ts';
import { RevocableQuestion } from '../../net/RevocableQuestion.ts';
import type { Tile } from '../board/Board.ts';
import { NO_TILE, type Selection } from '../board/HandState.ts';
import { playTimeWarning } from '../families/Countdown.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { startAssistantHelp } from './assistantTip.ts';
import type { mjClientBase } from './mjClientBase.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    g_uigamemain_ting: [tile: number];
  }
}

export type Offer = MessageOf<typeof common.OPT_OPERLIST>;
export type Option = Offer['optArr'][number];

/** Values of `flgAuto` for options that can be chosen automatically, in order of preference. */
const AUTO_FLAGS = [1, 2, 10];

/** The option that is chosen for a player who doesn't answer. */
export function autoPlayOption(options: readonly Option[]): Option | undefined {
  for (const flag of AUTO_FLAGS) {
    const option = options.find(({ flgAuto }) => flgAuto === flag);
    if (option) return option;
  }
  return undefined;
}

/**
 * The offer of moves that the player can still answer. Buttons, tiles, the time-out and auto-play all call `answer`.
 * Only the first call counts, because it closes the offer.
 */
export class OpenOffer {
  /** The moves that the player is offered, or null. */
  offer: Offer | null = null;
  private stop: Stop = () => {};
  private stopHelp: Stop = () => {};
  /** Whether the player has already got the additional time, which is given only once. */
  private hasMoreTime = false;
  private readonly question = new RevocableQuestion();

  constructor(private readonly client: mjClientBase) {}

  get isOpen(): boolean {
    return this.offer !== null;
  }

  /** Values of the tiles that can be discarded now. */
  get discards(): number[] {
    const options = this.offer?.optArr ?? [];
    return options
      .filter(({ operCode }) => operCode === Opt_Enum_MJ.OPT_CHU_PAI)
      .map(({ paiArr }) => paiArr[0]!.paiVal);
  }

  /** Asks the player. `isTimed` is false for players who are learning the game, so that they have no time limit. */
  ask(offer: Offer, isTimed = true): void {
    const { optArr: options, pSite } = offer;
    // Other players may be asked about the same discard. In that case, the player's own question stays open.
    if (pSite !== globalData.mySite) return;

    this.close();
    if (!options.length) return;

    this.offer = offer;
    const { data } = this.client;
    data.hand.canWin = options.some(({ operCode }) => operCode === Opt_Enum_MJ.OPT_HU);

    // The player's own tiles that could claim the discard for a pung are highlighted.
    const pung = options.find(({ operCode }) => operCode === Opt_Enum_MJ.OPT_PENG);
    data.hand.claimableValue = pung?.paiArr[0]?.paiVal ?? 0;

    const automaticChoice = data.autoAnswer(options);
    if (automaticChoice) this.answerAutomatically(automaticChoice, offer, isTimed);
    else this.letPlayerChoose(offer, isTimed);
  }

  /** Answers after a moment, so that the player can see what happens. */
  private answerAutomatically(choice: Option, offer: Offer, isTimed: boolean): void {
    const { data } = this.client;
    const answerOrAsk = () => {
      // The player may have turned off auto-play meanwhile.
      const isStillAutomatic = !!data.autoAnswer(offer.optArr);
      if (isStillAutomatic) this.answer(choice);
      else this.ask(offer, isTimed);
    };
    this.stop = clock.after(1000 * data.autoPlayDelay(choice), answerOrAsk);
  }

  /** Lets the player touch a tile or press a button, and starts the countdown. */
  private letPlayerChoose(offer: Offer, isTimed: boolean): void {
    const { data, gameDesk } = this.client;
    const options = offer.optArr;

    gameDesk.askForTile(options, (option, tile) => this.playTouchedTile(option, tile));
    hub.uiManager.getUiFrm('UiGameOper', (form) => {
      // The player may already have answered when the buttons have loaded.
      if (this.offer !== offer) return;
      form.ask_oper_select(
        options,
        (option) => this.answer(option),
        (selection) => this.select(selection),
      );
    });

    // Without a time limit, there is no additional time either.
    this.hasMoreTime = !isTimed;
    if (isTimed) this.countDown(data.takeThinkTime());
    this.stopHelp = startAssistantHelp(this.client, options);
  }

  /** Plays the tile, unless the player has to confirm that and declines. */
  private async playTouchedTile(option: Option, tile: Tile): Promise<void> {
    const warning = this.client.data.discardWarning(tile);
    if (!warning || (await this.confirm(warning))) this.answer(option, tile);
  }

  /**
   * Asks the player to confirm a move. The dialog also closes when the offer of moves ends, for example because the
   * time is up.
   */
  async confirm(message: string): Promise<boolean> {
    const { offer } = this;
    const isSure = await this.question.ask(message, '确定', '取消');
    return isSure && this.offer === offer;
  }

  /** Lets the player choose tiles before answering. Null leads back to the buttons. */
  select(selection: Selection | null): void {
    if (!this.offer) return;

    const { hand } = this.client.data;
    hand.selecting = selection;
    hand.allowed = selection?.allowed ?? null;

    // The player picks several tiles only if another choice follows. Otherwise, touching one tile is enough.
    const picksSeveral = !!selection?.next;
    hand.picks = picksSeveral ? [] : null;

    // Lower a tile that was raised before, and hide the tiles that the hand would wait for after discarding it.
    hand.raised = null;
    eventMananger.sendEvent(GmeventName.g_uigamemain_ting, NO_TILE);

    this.client.align();
    hub.uiManager.get_loaded_ui('UiGameOper')?.showSelection(selection);

    // The player gets more time, but only once for each offer.
    if (this.hasMoreTime) return;
    this.hasMoreTime = true;
    this.countDown(THINKING_TIMES.selection);
  }

  /** Turns auto-play on and answers the open offer. Does nothing if no offer is open. */
  startAutoPlay(): void {
    if (!this.offer) return;
    this.client.data.trusteeshipState = true;
    this.client.cmd_506(1);
    this.answer(autoPlayOption(this.offer.optArr) ?? null);
  }

  /** Answers the question. Without an option nothing is sent, and the server moves when the time is up. */
  answer(option: Option | null, tile?: Tile): void {
    const { offer, client } = this;
    if (!offer) return;

    // Advice about discards is hidden while a win is offered. It must not appear after the player has chosen to win, until
    // the server confirms that.
    const isWin = option?.operCode === Opt_Enum_MJ.OPT_HU;
    if (isWin) Object.assign(client.data.hand, { ready: [], most: [], biggest: [], recommended: [] });

    this.close();
    // The player has made a move, so the tip that told them to begin is no longer needed.
    hub.uiManager.HideFrm('uiGametips');

    if (!option) {
      client.align();
      return;
    }

    client.sendAnswer(option.operCode, {
      operIndex: offer.operIndex,
      paiArr: option.paiArr.map(({ paiVal }) => paiVal),
      paiFlgArr: option.paiArr.map(({ paiflg }) => paiflg),
    });

    // Some moves, such as discards, are shown before the server reports them.
    const move = client.data.moveOf(option);
    const isShownEarly = client.steps[move.operCode]?.isOptimistic;
    if (isShownEarly) client.showMoveEarly(move, tile);
    else client.align();
  }

  /** Closes the question, and removes everything on the screen that belongs to it. */
  close(): void {
    this.stop();
    this.stop = () => {};
    if (!this.offer) return;

    this.offer = null;
    this.stopHelp();

    const { data, gameDesk } = this.client;
    const { hand } = data;
    hand.canWin = false;
    hand.claimableValue = 0;
    // Outside a choice of tiles, other steps of the game may have set these fields.
    if (hand.selecting) Object.assign(hand, { selecting: null, allowed: null, picks: null });

    gameDesk.endChoice();
    gameDesk.deskLeftNum.stopTimer();
    hub.uiManager.HideFrm('UiGameOper', false);
    this.question.close();
  }

  /** Shows the same countdown in the middle of the table and on the player's panel. */
  private countDown(seconds: number): void {
    this.stop();
    this.stop = () => {};
    this.client.gameDesk.deskLeftNum.startTimer(seconds);
    // Friends wait for each other, without a time limit.
    if (globalData.isAmongFriends()) return;

    const site = globalData.mySite;
    hub.uiManager.get_loaded_ui('UiGameUser')?.SetInitCount(site);

    // The displayed time ends earlier than the countdown, which includes the grace period.
    const updateTime = (secondsWithGrace: number) => showRemainingTime(site, secondsWithGrace - THINKING_TIMES.grace);
    const onTimeout = () => {
      if (!this.client.data.isServerTimed) this.startAutoPlay();
    };

    const stopCountdown = countDownByClock(seconds + THINKING_TIMES.grace, updateTime, onTimeout);
    this.stop = () => {
      stopCountdown();
      hub.uiManager.get_loaded_ui('UiGameUser')?.SetleftCount(site, '');
    };
  }
}

/** Shows the time on the player's panel, and plays a warning when it is almost up. */
function showRemainingTime(site: Seat, seconds: number): void {
  playTimeWarning(seconds);
  hub.uiManager.get_loaded_ui('UiGameUser')?.SetleftCount(site, String(Math.max(0, seconds)));
}
