/*
 * Shows one lucky bag at a time and lets the player open it by sharing or by watching an
 * advertisement. The step in the details from the server decides which bag `draw` shows, and the
 * same bag sets the button's text, its grey state and the red dot. A click leads through
 * `openBag`, which asks for the price, to `claimBag`, which requests the contents, and then to
 * `showBagContents`, which may offer more of them for a second price.
 */
import { SCENE_TYPE } from '../../../../core/constants/SCENE_TYPE.ts';
import { canShare } from '../../../../core/tools/shareFor.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Node } from '../../../../engine/Node.ts';
import { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { SharePointType, share_type } from '../../../../net/share/SharePointType.ts';
import { markUnavailable } from '../../../../services/activity/freeCoins.ts';
import { rewardOf } from '../../../../services/player/items.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, heading, image } from '../../../../ui/kit/elements/basic.ts';
import { btn, setSubtitle } from '../../../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { tray } from '../../../../ui/kit/elements/surfaces.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import type { ClaimReply } from '../../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import './largePictures.ts';
import { showRewards } from '../../../widgets/rewardCells.ts';
import { miniGameFormOf, type Price } from '../frame/MiniGame.ts';
import { showPrizeWithOffer } from '../frame/wonWithOffer.ts';
import { type Bag, type BagData, currentBag, MoreBy, OpenBy, repeatOffer } from './luckyBag.ts';

/**
 * Picked by step modulo the length, so the colours start again after the fifth bag: step 6 gives 6
 * % 5 = 1, which is blue.
 */
const BAG_COLORS = ['red', 'blue', 'green', 'purple', 'gold'];

const page = group(
  { size: PAGE_SIZE },
  {
    rays: image('art://light-rays', { at: [0, 84], size: [420, 420], opacity: 150 }),
    'bag@Sprite': image(null, { at: [0, 84], size: [210, 210] }),
    'title@Label': heading('', { at: [0, 218], align: 'center', fontSize: 30 }),
    floor: tray(
      { at: [0, -82], size: [560, 118] },
      { 'items@': autoLayout({ layout: { spacingX: 18, room: 540 } }, {}) },
    ),
    'btn_open@': btn('打开福袋', { at: [0, -194], size: [270, 88], sub: ' ' }),
    'btn_rule@': ruleBtn({ at: [400, 222] }),
  },
);

/** For bags whose contents the player gets only once. */
const NO_OFFER = { after_type: MoreBy.NOTHING, after_val: 0 };
const SHARE_WAY = { type: share_type.type_14, point: SharePointType.type_41 };

/** True if the bag can only be opened by sharing, and sharing isn't possible here. */
const isUnavailable = (bag: Bag | undefined): boolean => bag?.receive_type === OpenBy.SHARE && !canShare(SHARE_WAY);

/** Returns the second line of the button's text, which says what the player has to do to open the bag. */
function openingCondition(bag: Bag | undefined): string {
  // This check must come first, because an unavailable bag is also one to be opened by sharing,
  // and the next line would ask for something the player can't do here.
  if (isUnavailable(bag)) return '请在手机App里分享';
  return bag?.receive_type === OpenBy.SHARE ? '分享给好友' : '看广告';
}

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiActHongyunfudai: UiActHongyunfudai;
  }
}

/** Lucky bags with rewards, which the player opens one after another. */
@activityWindow('hall_packets://UiActHongyunfudai', { title: '鸿运福袋', hostedAt: 'ui_act://uiacthongyunfudai' }, page)
export class UiActHongyunfudai extends miniGameFormOf(page) {
  /**
   * With `declare`, this only narrows the type. A real field here would be initialised on
   * construction and could hide the inherited value.
   */
  declare currDetailData: BagData;
  protected override readonly defaultDetails: Partial<BagData> = { receive_step: 0 };
  protected override readonly givesFreeCoins = true;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_open).Click(() => this.openBag());
  }

  protected override draw(data: BagData): void {
    const bag = currentBag(data);
    const { bag_list, receive_step } = data;
    const color = BAG_COLORS[receive_step % BAG_COLORS.length];
    // `receive_step` counts from zero, so step 2 of 7 bags is shown as the third. Without a
    // current bag, the title says that all are open, the picture turns grey and the button
    // disappears.
    this.title.text = bag ? `第${receive_step + 1}个福袋，共${bag_list.length}个` : '福袋已经全部打开';
    this.bag.picture = pictureAt(`hall_packets://item-lucky-bag-${color}`);
    this.bag.grey = !bag;
    showRewards(this.items, rewardOf(bag?.reward_id), 90);

    this.btn_open.active = !!bag;
    setSubtitle(this.btn_open, openingCondition(bag));
    this.btn_open.component(Sprite)!.grey = isUnavailable(bag);
    if (isUnavailable(bag)) markUnavailable(this.parms.act_id);
  }

  /**
   * A bag that can't be opened here doesn't keep the red dot, since the player could do nothing to
   * clear it.
   */
  protected override keepsRedDot(data: BagData): boolean {
    const bag = currentBag(data);
    return !!bag && !isUnavailable(bag);
  }

  private openBag(): void {
    const bag = currentBag(this.currDetailData);
    if (!bag) return;
    // Every way of opening other than sharing costs an advertisement, which matches the text from
    // `openingCondition`.
    const price: Price = bag.receive_type === OpenBy.SHARE ? { share: SHARE_WAY } : { advert: AdSceneType.ad_29 };
    this.payThen(price, () => void this.claimBag(bag));
  }

  private async claimBag(bag: Bag): Promise<void> {
    const isCurrent = this.trackOpening();
    const { bag_list, receive_step } = this.currDetailData;
    // Worked out before the request, so that details which change while waiting can't affect it.
    // With 5 bags, step 4 is the last: 4 + 1 >= 5.
    const isLastBag = receive_step + 1 >= bag_list.length;
    // Stays false if the server refuses to open the bag.
    let isBagOpened = false;

    await this.makeMove({
      send: () => this.requestPrize({ after_id: 0, take_type: bag.receive_type }),
      showPrize: (reply) => {
        isBagOpened = true;
        this.showBagContents(bag, reply);
        if (isLastBag) void hub.activityManager.checkStaticActive(SCENE_TYPE.HALL);
      },
    });
    // If this window is shown as a page of another window, it stays open to show the next bag.
    if (isBagOpened && isCurrent() && !this.isHosted) this.leave();
  }

  /**
   * Shows what was in the bag. For some bags, the player can multiply the contents by watching an advertisement or
   * sharing.
   */
  private showBagContents(bag: Bag, { reward_new = [] }: ClaimReply): void {
    // Without an offer, the price stays empty and the multiple below is 1.
    const { after_type: repeatBy, after_val: extraTimes } = repeatOffer(bag) ?? NO_OFFER;
    const price: Price = {};
    if (repeatBy === MoreBy.ADVERT) price.advert = AdSceneType.ad_30;
    if (repeatBy === MoreBy.SHARE) price.share = { point: SharePointType.type_41 };

    const claimAgain = () =>
      void this.makeMove({
        // The first claim sends the way of opening in `take_type` and 0 in `after_id`. This one
        // does the reverse, naming the way of repeating in `after_id`.
        send: () => this.requestPrize({ after_id: repeatBy, take_type: 0 }),
        showPrize: ({ reward_new: props = [] }) => hub.UiPropRewards.showProp({ props }),
      });

    // The contents already received count as one, so an `after_val` of 2 is offered as a multiple
    // of 3.
    const offer = { multiple: 1 + extraTimes, ...price };
    showPrizeWithOffer(reward_new, offer, () => this.payForMore(price, claimAgain));
  }
}
