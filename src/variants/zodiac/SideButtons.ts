import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { showChoices } from '../../table/desk/DeskDress.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { chooseStars, showsStars } from './faces.ts';
import type { zodiacData } from './zodiacData.ts';

const ANIMALS = 4146;
const side = (words: string, top: number) =>
  btn(words, { color: 'paper', size: [124, 48], fontSize: 22, edge: { right: 24, top } });

export const sideLayout = screen({ 'btnTuiJian@': side('推荐', 448), 'btnFaces@': side('换牌面', 504) });

/** Advice, once there is some, and the faces of the tiles where they can be chosen. */
export class SideButtons extends formOf(sideLayout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnTuiJian).Click(() => {
      hub.uiManager.getUiFrm('uigame12xzTuiJian', (form) => form.show());
    });
    UIEventListener.Get(this.btnFaces).Click(() => this.changeFaces());
  }

  override reload(): void {
    this.refresh();
  }

  refresh(): void {
    this.btnTuiJian.active = !!(globalData.gameData as zodiacData).advice?.kinds.length;
    this.btnFaces.active = globalData.gameID === ANIMALS;
  }

  /** The whole table changes at once. */
  private changeFaces(): void {
    chooseStars(!showsStars());
    showChoices();
    eventMananger.sendEvent(GmeventName.g_uigamemain_ting, 100);
  }
}
