/*
 * Shows one won item with its picture, name and description, and a button that closes the popup.
 * On every `reload`, the item is looked up by its `prop_id` and the texts are filled in at once,
 * while the picture is requested without waiting for it. A sound, the growing picture and the
 * delayed button then follow. Subclasses can change the description through `prizeDescription`.
 */
import { D } from '../../../core/config/D.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { dressOf } from '../../../services/player/items.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { rewardBackdrop } from '../../popups/rewards/rewardBackdrop.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import { largeIconOf } from './dressPrize.ts';

export const greatPrizeLayout = screen({
  ...rewardBackdrop,
  'root@': group(
    {},
    {
      heading: title('召唤大奖', { at: [0, 262], fontSize: 58, spacing: 8 }),
      'prize@': group({ at: [0, 60] }, { 'reward_icon@Sprite': image(null) }),
      ribbon: image('art://ribbon-red', { at: [0, -122], size: [520, 76] }),
      'reward_name@Label': title('', { at: [0, -117], fontSize: 38 }),
      'reward_des@Label': text('', { at: [0, -186], size: [700, 34], fit: 'shrink', color: INK.cream }),
      'btn_ok@': closeOnTap(btn('确定', { at: [0, -272], size: [230, 74] })),
    },
  ),
});

/** Popup that shows one of the grand prizes of a summon (a prize draw) after the player has drawn it. */
export class GreatPrize extends formOf(greatPrizeLayout) {
  override reload({ prop_id }: Prop): void {
    const item = D.itemList[prop_id];
    const dress = dressOf(item);
    // `largeIconOf` expects a dress id, so a skin passes its item's `effectParameter` rather than
    // `prop_id`. Other items use their plain icon.
    const picture = dress ? largeIconOf(item!.effectParameter!) : item?.itemIcon;
    void showFittedPicture(this.reward_icon, picture, [400, 260]);
    this.reward_name.text = item?.itemName ?? '';
    this.reward_des.text = this.prizeDescription(dress?.dressDes, item?.itemDes);

    hub.AudioHelper.Self?.playClip(AudioName.reward);
    // Reset on each reload, as an earlier animation leaves the scale at 1. Only the picture is in
    // this group, so the texts don't grow with it. It reaches full size after 0.2 + 0.5 = 0.7
    // seconds, before the button appears.
    this.prize.setScale(0);
    tween(this.prize).delay(0.2).to(0.5, { scale: 1 }, { ease: 'backOut' }).start();
    this.showButtonLater();
  }

  /** Shows the button only after a second, so that a hasty tap doesn't dismiss the prize unseen. */
  private showButtonLater(): void {
    this.btn_ok.active = false;
    // The later fade starts from this value and ends 1.5 seconds after the reload.
    this.btn_ok.opacity = 0;
    this.scheduleOnce(() => {
      this.btn_ok.active = true;
      tween(this.btn_ok).to(0.5, { opacity: 255 }, { ease: 'sineIn' }).start();
    }, 1);
  }

  /**
   * Ignores the skin's own description, which is passed for overrides. The default covers items
   * that aren't in the table.
   */
  protected prizeDescription(_dress: string | undefined, item = ''): string {
    return item;
  }
}
