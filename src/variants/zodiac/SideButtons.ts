import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { NO_TILE } from '../../table/board/HandState.ts';
import { applyTableSkins } from '../../table/desk/DeskDress.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { chooseStars, prefersStars } from './faces.ts';
import { zodiacData } from './zodiacData.ts';

const [ANIMALS_GAME, STARS_GAME] = [4146, 4150];
/** Creates a button below those in the corner of the screen. The space to its right is reserved for activities. */
const sideButton = (words: string, y: number) =>
  btn(words, { color: 'paper', size: [104, 44], fontSize: 22, at: [460, y], edge: { right: 128 } });

export const sideLayout = screen({ 'btnTuiJian@': sideButton('推荐', 254), 'btnFaces@': sideButton('牌面', 204) });

/**
 * Buttons that open the recommended hands, if there are any, and switch the pictures on the tiles between animals and
 * star signs, if the game has both.
 */
export class SideButtons extends formOf(sideLayout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnTuiJian).Click(() => {
      showForm('uigame12xzTuiJian');
    });
    UIEventListener.Get(this.btnFaces).Click(() => this.changeFaces());
  }

  override reload(): void {
    this.refresh();
  }

  refresh(): void {
    this.btnTuiJian.active = !!tableData(zodiacData).advice?.kinds.length;
    this.btnFaces.active = [ANIMALS_GAME, STARS_GAME].includes(globalData.gameID);
  }

  /** Switches the pictures on the tiles between animals and star signs, at once for the whole table. */
  private changeFaces(): void {
    const data = tableData(zodiacData);
    const isStarsGame = globalData.gameID === STARS_GAME;
    if (isStarsGame) data.pai_main_select = data.pai_main_select ? 0 : 1;
    else chooseStars(!prefersStars());
    applyTableSkins();

    // Some of the buttons for the player's moves show a tile.
    const panel = hub.uiManager.get_loaded_ui('UiGameOper');
    if (panel?.node.active) panel.reload();

    // Closes the list of tiles that the player waits for, because it still shows the previous pictures.
    eventMananger.sendEvent(GmeventName.g_uigamemain_ting, NO_TILE);
  }
}
