import { D } from '../../core/config/D.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { INK } from '../../ui/kit/palette.ts';
import { mjTools } from '../mjTools.ts';
import { seatPositionText } from './seatPositionText.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamesharedesk: uigamesharedesk;
  }
}

/** Vertical position of the table skin's picture, above the ribbon that announces the start of the hand. */
const START_Y = 212;
/**
 * How long the picture stays before it flies to its player, in seconds. The ribbon disappears at about the same time.
 */
const WAIT_TIME = 1.2;

const layout = screen({
  'spine@': group(
    { at: [0, START_Y] },
    {
      'share_desk@Sprite': image(null, { size: [148, 94] }),
      'lb_desk_site@Label': text('', {
        // On the picture, because the clock and the ribbon are below it.
        at: [0, -26],
        fontSize: 26,
        weight: 700,
        color: INK.cream,
        outline: '#12071F',
        outlineWidth: 6,
      }),
    },
  ),
});

/**
 * Window at the start of a hand that shows whose table skin the player sees. Its picture then flies to the skin's
 * owner.
 */
@window('ui_game_base://uigamesharedesk', layout)
export class uigamesharedesk extends formOf(layout) {
  override reload(uid: number): void {
    this.resetPicture();

    const site = mjTools.getUidToSiteInGame(uid);
    const view = mjTools.site_2_index(site);
    const isAtDesk = view >= 0;

    const { eff_paizhuo: tableSkinId } = hub.userManager.getLocalUserData(uid);
    const tableSkin = D.itemDress[tableSkinId];
    const hasPicture = tableSkin?.SpecialPreview?.includes('://');
    if (!isAtDesk || !tableSkin || !hasPicture) {
      this.hide();
      return;
    }

    this.lb_desk_site.text = `${seatPositionText(site)}·${tableSkin.dressName}`;
    void hub.util_ui.setStatic(this.share_desk, { url: tableSkin.SpecialPreview });
    tween(this.spine)
      .delay(WAIT_TIME)
      .call(() => this.flyToPlayer(view))
      .start();
  }

  private flyToPlayer(view: number): void {
    const players = hub.uiManager.get_loaded_ui('UiGameUser');
    if (!players) {
      this.hide();
      return;
    }

    const [x, y] = players.headPositionOf(view);
    tween(this.spine)
      .to(0.5, { x, y, scale: 0.3 }, { ease: 'quadIn' })
      .call(() => {
        players.talk(view, '欢迎来到我的主场');
        this.hide();
      })
      .start();
  }

  private resetPicture(): void {
    const pictureNode: Node = this.spine;
    stopTweens(pictureNode);
    pictureNode.setPosition(0, START_Y).setScale(1);
  }
}
