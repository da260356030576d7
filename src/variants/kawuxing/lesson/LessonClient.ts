import { globalData } from '../../../core/state/GlobalData.ts';
import { app } from '../../../engine/app.ts';
import { mjClientBase } from '../../../table/client/mjClientBase.ts';
import type { Option } from '../../../table/client/offer.ts';
import { GameDesk } from '../../../table/desk/GameDesk.ts';
import { showAndSetUp } from '../../../ui/forms/showForm.ts';
import { playLesson } from './script.ts';

/**
 * Client for the lesson, a hand without other players. A script replaces the table's server, so nothing is sent to it.
 */
export class LessonClient extends mjClientBase {
  declare gameDesk: GameDesk;
  private onAnswered: () => void = () => {};

  override load_game(): void {
    this.gameDesk = app.scene.root.componentBelow(GameDesk)!;
    // Set so that the player can return to the hall at any time.
    globalData.sitOut();
    showAndSetUp('UiGameMain', (form) => form.showAsReplay());
  }

  override enterGoldGame(): void {
    void playLesson(this);
  }

  protected override send(): void {}

  override requestFullTable(): void {}

  override sendAnswer(): void {
    this.onAnswered();
  }

  /** Offers the player a single button and waits until it is pressed, without a time limit. */
  async offerOnly(option: Omit<Option, 'flgAuto' | 'paiNum'>): Promise<void> {
    // `sendAnswer` calls `onAnswered` when the player presses the button.
    const answered = new Promise<void>((resolve) => {
      this.onAnswered = resolve;
    });

    const onlyOption = { flgAuto: 0, paiNum: option.paiArr.length, ...option };
    this.offer.ask({ pSite: globalData.mySite, operIndex: 1, operNum: 1, optArr: [onlyOption] }, false);
    await answered;
  }
}
