/*
 * Announces a rise in VIP level by showing the old and the new badge on either side of an arrow,
 * in front of the shared reward backdrop. Setup that depends on the platform happens once in init.
 * The badges start without a picture and get one only when setData is called with the two levels.
 */
import { D } from '../../../core/config/D.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, screen } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { panel } from '../../../ui/kit/elements/surfaces.ts';
import { rewardBackdrop } from './rewardBackdrop.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiviplevelup: uiviplevelup;
  }
}

const BADGE_SIZE = [236, 101] as const;
const SHARE_POINT = 11;

const layout = screen({
  ...rewardBackdrop,
  'root@': panel(
    { size: [680, 420], title: '贵族升级' },
    {
      'badges@': group(
        { at: [0, 24] },
        {
          'vipIcon1@Sprite': image(null, { at: [-160, 0], size: BADGE_SIZE }),
          arrow: image('art://glyph-arrow-right', { size: [84, 84], color: '#D9831A' }),
          'vipIcon2@Sprite': image(null, { at: [160, 0], size: BADGE_SIZE }),
        },
      ),
      'xuanyao@': btn('炫耀一下', { at: [0, -138], size: [230, 72] }),
      'closeBtn@': closeBtn(),
    },
  ),
});

/** Short notice of a new VIP level. */
@window('hall_player://uiviplevelup', layout)
export class uiviplevelup extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.xuanyao.active = env.miniGame;
    // Without the share button at y -138, the lower part of the panel is empty, so the badges move
    // down from 24 to -30 to fill the space.
    if (!env.miniGame) this.badges.y = -30;
    UIEventListener.Get(this.xuanyao).Click(() => hub.shareHelper.doShare(SHARE_POINT), AudioName.btnclose);
  }

  setData(from: number, to: number): void {
    // A level that has no entry in D.vipGrow passes an undefined address instead of throwing.
    // Neither call is awaited, so setData can return before the pictures are there.
    void hub.util_ui.setStatic(this.vipIcon1, { url: D.vipGrow[from]?.bigIcon }, null);
    void hub.util_ui.setStatic(this.vipIcon2, { url: D.vipGrow[to]?.bigIcon }, null);
  }
}
