import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { COINS } from '../../../services/player/items.ts';
import { me } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { element, group, image, text } from '../../../ui/kit/elements/basic.ts';
import { pictureBtn } from '../../../ui/kit/elements/buttons.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { dot } from '../../../ui/kit/elements/marks.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf, type NodeProps } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { TownData } from '../service/TownData.ts';
import { townService } from '../service/townService.ts';
import { showRewardPopup } from '../shared/rewardSeen.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    VaultBox: VaultBox;
  }
}

/** How often the town's vault is refreshed, in seconds. Coins are added to it every minute. */
const REFRESH_INTERVAL = 60;
const BOX_STYLE = { at: [-38, 28], size: [104, 104] } as const;
/** Hint that the town's vault fills faster from VIP level 3 on. */
const VIP_HINT = '3级激活';

const parts = darkPanel(
  { size: [212, 128], radius: 20 },
  {
    'goldboxclose@': pictureBtn('art://item-box-closed', BOX_STYLE),
    'goldboxopen@': image('art://item-box-open', { ...BOX_STYLE, hidden: true }),
    'red@': dot({ at: [4, 70], hidden: true }),
    'goldMask@ProgressBar': progress({ at: [0, -20], size: [120, 18] }),
    'goldtxt@Label': text('', { at: [0, -45], fontSize: 20, weight: 700, color: INK.sum }),
    speedBg: group(
      { at: [56, 22] },
      {
        'img@Sprite': image(null, { at: [0, 12], size: [68, 29] }),
        'speedtxt@Label': text('', { at: [0, -16], fontSize: 20, weight: 700, color: INK.cream }),
      },
    ),
  },
);

/** The town's vault, where coins collect. Shows how full it is, and pays out its coins on a tap. */
@registerClass('VaultBox')
export class VaultBox extends Component {
  parts!: FieldsOf<typeof parts>;
  private readonly requests = new OneAtATime();

  override onLoad(): void {
    UIEventListener.Get(this.parts.goldboxclose).Click(() => void this.requests.run(() => this.collectCoins()));
  }

  override onEnable(): void {
    this.schedule(() => void this.refresh(), REFRESH_INTERVAL);
  }

  override onDisable(): void {
    this.unscheduleAll();
  }

  /** Shows the known state immediately, and the server's state once it has arrived. */
  async refresh(): Promise<void> {
    this.draw();
    const isCurrent = trackLatest(this);
    await hub.townBaseManager.checkGoldBox();
    if (isCurrent()) this.draw();
  }

  draw(): void {
    const town = hub.townBaseManager.getLocalTownData(globalData.myUid);
    this.showCoins(town);
    this.showVipBonus(town.vip_gold_add);
  }

  private showCoins({ city_grade, gold_coins_store }: TownData): void {
    const { red, goldMask, goldtxt } = this.parts;
    const { vaultLmt: usualCapacity = 0, vaultProfit: coinsPerMinute = 0 } = D.cityList[city_grade] ?? {};
    goldtxt.text = `金币+${coinsPerMinute}/分钟`;

    // The server's capacity is 0 until its data has arrived.
    const capacity = gold_coins_store.capacity || usualCapacity;
    const coins = gold_coins_store.gold_coins_num;
    goldMask.progress = capacity ? Math.min(1, coins / capacity) : 0;

    const isFull = capacity > 0 && coins >= capacity;
    blink(red, isFull);
  }

  private showVipBonus(percent: number): void {
    const { img, speedtxt } = this.parts;
    const { vip_level } = me();
    img.picture = pictureAt(vip_level ? `vip_res://${vip_level}` : 'art://vip-blank');
    img.grey = !percent;
    speedtxt.text = percent ? `+${percent}%` : VIP_HINT;
  }

  /** Empties the vault and shows the player how many coins they got. The box stays open in the meantime. */
  private async collectCoins(): Promise<void> {
    const response = successOrShowRefusal(await townService.receiveGold());
    if (!response) return;

    const town = hub.townBaseManager.getLocalTownData(globalData.myUid);
    town.gold_coins_store = { ...town.gold_coins_store, gold_coins_num: 0 };
    eventMananger.sendEvent(EventName.on_town_build_change_tohall);

    // The player may have left the town while the response was pending. They still see what they got.
    if (this.isValid) {
      this.draw();
      this.setOpen(true);
    }

    await showRewardPopup([{ prop_id: COINS, prop_num: response.total_gold }]);
    if (this.isValid) this.setOpen(false);
  }

  private setOpen(isOpen: boolean): void {
    this.parts.goldboxopen.active = isOpen;
    this.parts.goldboxclose.active = !isOpen;
  }
}

/** Shows a blinking node, or hides it if `isShown` is false. */
function blink(node: Node, isShown: boolean): void {
  stopTweens(node);
  node.active = isShown;
  node.opacity = 255;
  if (isShown) tween(node).to(0.5, { opacity: 0 }).to(0.5, { opacity: 255 }).delay(1.5).forever().start();
}

export const vaultBox = (place: NodeProps) =>
  element<'VaultBox'>({ ...place, size: [212, 128] }, (node) => {
    parts.build(node);
    node.addComponent(VaultBox, { parts: fieldsOf(node, parts) });
  });
