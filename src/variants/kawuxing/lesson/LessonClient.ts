import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { app } from '../../../engine/app.ts';
import { hub } from '../../../hub.ts';
import { mjClientBase } from '../../../table/client/mjClientBase.ts';
import type { Option } from '../../../table/client/offer.ts';
import type { GameDesk } from '../../../table/desk/GameDesk.ts';
import { playLesson } from './script.ts';

/** A hand that nobody else plays: a script in place of the server, which hears nothing of it. */
export class LessonClient extends mjClientBase {
  declare gameDesk: GameDesk;
  private pressed: () => void = () => {};

  override load_game(): void {
    this.gameDesk = app.scene.root.find('GameDesk')!.component('GameDesk') as GameDesk;
    // The way back to the hall stays open.
    globalData.deskStateType = DeskState.none;
    hub.uiManager.getUiFrm('UiGameMain', (form) => {
      form.show();
      form.showAsReplay();
    });
  }

  override enterGoldGame(): void {
    void playLesson(this);
  }

  protected override send(): void {}

  override askAnew(): void {}

  override sendAnswer(): void {
    this.pressed();
  }

  /** Lets the player press one button, for as long as he likes. */
  async offerOnly(option: Omit<Option, 'flgAuto' | 'paiNum'>): Promise<void> {
    const answered = new Promise<void>((done) => {
      this.pressed = done;
    });
    const optArr = [{ flgAuto: 0, paiNum: option.paiArr.length, ...option }];
    this.offer.ask({ pSite: globalData.mySite, operIndex: 1, operNum: 1, optArr }, false);
    await answered;
  }
}
