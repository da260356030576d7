import { globalData } from '../../core/state/GlobalData.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { inHours } from '../../core/tools/times.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { currentRoom, hasSeveralHands, roomRow } from '../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import { setSubtitle } from '../../ui/kit/elements/buttons.ts';
import { ReadyState } from '../protocol/codes.ts';

/**
 * The countdown to the next hand begins one second below this number. When it ends, the player automatically counts as
 * ready.
 */
const READY_TIMEOUT = 16;

interface Buttons {
  btnReady: Node;
  btnhuan: Node;
  btnNext_Qaun: Node;
}

/**
 * Buttons of the settlement in rooms where several hands are played in a row. They lead to the next hand and, after the
 * last one, to a new series.
 */
export class RoundEnd {
  /** True while another hand of the series follows. The settlement then has no buttons for leaving the table. */
  isBetweenHands = false;
  private remainingSeconds = 0;
  private readonly deskChanges = new OneAtATime();

  constructor(private readonly form: UiFrmBase & Buttons) {
    UIEventListener.Get(form.btnReady).Click(() => this.continueRound());
    UIEventListener.Get(form.btnhuan).Click(
      () => void this.deskChanges.run(() => withWaitingOverlay(this.changeDesk())),
    );

    UIEventListener.Get(form.btnNext_Qaun).Click(
      () => void this.deskChanges.run(() => withWaitingOverlay(this.playAgain())),
    );
  }

  /** Shows the buttons that this room needs now. Returns false in rooms where each hand is played on its own. */
  showButtons(isLastHand: boolean): boolean {
    const { btnReady, btnhuan, btnNext_Qaun } = this.form;
    const room = roomRow(globalData.goldSiteID);
    const isSeries = hasSeveralHands(room);
    this.isBetweenHands = isSeries && !isLastHand;

    // After the last hand, a new series can begin, but only during the room's opening hours.
    const canStartNewSeries = isSeries && isLastHand && inHours(room?.Opentime);
    btnReady.active = false;
    btnNext_Qaun.active = canStartNewSeries;
    btnhuan.active = canStartNewSeries;
    if (!isSeries) return false;

    if (this.isBetweenHands) {
      globalData.beginHand();
      // The desk may have asked whether the player is ready before the settlement opened.
      if (globalData.gameData?.gold_can_ready) this.askForReady();
    } else if (!canStartNewSeries) {
      showQuestion({ message: '限时房间今天已结束，请前往其他场次游戏', ok: '确定' }, () => {});
    }

    return true;
  }

  /** Shows the button for the next hand with a countdown. Called when the desk waits for the player. */
  askForReady(): void {
    this.form.unschedule(this.countDown);
    this.remainingSeconds = READY_TIMEOUT;
    this.form.btnReady.active = true;
    this.countDown();
    this.form.schedule(this.countDown, 1);
  }

  private readonly countDown = (): void => {
    this.remainingSeconds--;
    if (this.remainingSeconds <= 0) this.continueRound();
    else setSubtitle(this.form.btnReady, `${this.remainingSeconds}S后自动开始下局`);
  };

  private continueRound(): void {
    this.form.hide();
    globalData.gameClient?.cmd_100(globalData.mySite, ReadyState.ready);
  }

  /**
   * Agrees to another series with the same players, and waits for them. Then hides the button, because the server might
   * refuse a second request, and the player would no longer be seated with the others.
   */
  private async playAgain(): Promise<void> {
    const hasAgreed = await hub.deskManager.goldAgainPlayGame(currentRoom(), true);
    if (hasAgreed) this.form.btnNext_Qaun.active = false;
  }

  private async changeDesk(): Promise<void> {
    const isCurrent = this.form.trackOpening();
    await hub.deskService.leaveDesk();
    // The player may have left the desk while the client was waiting.
    if (isCurrent()) hub.deskManager.goldAgainPlayGame(currentRoom());
  }
}
